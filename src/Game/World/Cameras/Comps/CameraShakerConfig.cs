/*
 * Sets a shake's length and delay, and which waves move the camera sideways, vertically and in
 * roll.
 */
namespace Veyra.World.Cameras;

/// <summary>Settings of a shake. Times are in seconds.</summary>
public sealed class CameraShakerConfig : CameraCompConfigBase
{
    public float shakeTime = 0.3f;
    /// <summary>
    /// The offset stays zero for this long.
    /// </summary>
    public float delayTime;
    public bool enablePositionXShake;
    public ShakeData positionXShakeData = new();
    public bool enablePositionYShake;
    public ShakeData positionYShakeData = new();
    public bool enableRotationShake;
    public ShakeData rotationShakeData = new();
}
