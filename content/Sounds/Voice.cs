namespace Soundscape;

/// <summary>The instruments of the radio stations.</summary>
enum Voice { Pad, Bell, Keys, Organ, String, Square, Brass }
