using System.Numerics;

namespace Veyra.Play.Phone;

/// <summary>
/// Position and size of a device in the picture. <paramref name="Height"/> is that of its screen on the canvas of the HUD, <paramref
/// name="Room"/> the height of the picture relative to it, <paramref name="Turn"/> the rotation in degrees, and <paramref name="Right"/>
/// and <paramref name="Bottom"/> are the distances from the corner of the screen.
/// </summary>
readonly record struct HeldDeviceLook(float Height, float Room, Vector3 Turn, float Right, float Bottom);
