using System.Numerics;

namespace Veyra.Play.Phone;

/// <summary>
/// Size and position of a device's picture on the HUD. <paramref name="Height"/> is the height of the device's screen in canvas pixels.
/// <paramref name="Room"/> is the height of the whole picture, with its margins, as a multiple of that. <paramref name="Turn"/> is the
/// device's rotation in degrees. <paramref name="Right"/> and <paramref name="Bottom"/> are the distances in canvas pixels between the
/// picture and the edges of the game's screen.
/// </summary>
readonly record struct HeldDeviceLook(float Height, float Room, Vector3 Turn, float Right, float Bottom);
