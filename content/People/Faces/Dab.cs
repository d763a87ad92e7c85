namespace People.Faces;

/// <summary>
/// A flat oval on a face. It has a place relative to the middle of the head, half of its size, a distance from the skin, a tilt in degrees,
/// and a colour slot. Dabs beside the middle are mirrored to the other side, unless <c>IsAlone</c> is set.
/// </summary>
readonly record struct Dab(float X, float Y, float Width, float Height, int Color, float Lift = .003f, float Turn = 0, byte Slot = 0,
    bool IsAlone = false);
