using System.Numerics;

namespace Veyra.Play.Phone;

/// How a device is held. Height is that of its screen on the HUD's canvas, room how many heights of it the picture has, turn in
/// degrees, right and bottom the distances from the corner.
readonly record struct HeldDeviceLook(float Height, float Room, Vector3 Turn, float Right, float Bottom);
