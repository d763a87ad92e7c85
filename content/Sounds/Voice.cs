namespace Soundscape;

/// What plays a tone on the radio.
enum Voice { Pad, Bell, Keys, Organ, String, Square, Brass }
