namespace Soundscape;

/// <summary>Names of the instruments that <see cref="Instruments"/> can play.</summary>
enum Voice { Pad, Bell, Keys, Organ, String, Square, Brass }
