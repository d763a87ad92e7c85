namespace Veyra.World.Cameras;

/// What changes while he aims.
public sealed class CameraShootingConfig : CameraCompConfigBase
{
    public bool enableAimAssist = true;

    /// The view turns slower by this factor over a target.
    public float aimAssistMultiplier = 0.45f;
    public TweenParam aimTween = new() { duration = 0.5f, easeType = EaseType.CubicInOut };
    public bool changeArmLengthOnAim = true;
    public float armLengthOnAim = 2.3f;
    public bool changeCameraPivotOnAim;
    public Vector3 cameraPivotOffsetOnAim;
    public bool changeCameraFovOnAim = true;
    public float cameraFovOnAim = 45;
}
