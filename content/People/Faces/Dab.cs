namespace People.Faces;

/// A flat oval on a face: its place seen from the middle of the head, half its size, how high it lies, its tilt in degrees, and the slot
/// of the palette that colours it. Those at one side have a mirrored twin, unless they are alone.
readonly record struct Dab(float X, float Y, float Width, float Height, int Color, float Lift = .003f, float Turn = 0, byte Slot = 0,
    bool IsAlone = false);
