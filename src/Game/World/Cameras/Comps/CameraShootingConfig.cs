namespace Veyra.World.Cameras;

/// <summary>Changes to the camera while the player aims.</summary>
public sealed class CameraShootingConfig : CameraCompConfigBase
{
    public bool enableAimAssist = true;

    /// <summary>Factor for the turning speed while the crosshair is on a target.</summary>
    public float aimAssistMultiplier = 0.45f;
    public TweenParam aimTween = new() { duration = 0.5f, easeType = EaseType.CubicInOut };
    public bool changeArmLengthOnAim = true;
    public float armLengthOnAim = 2.3f;
    public bool changeCameraPivotOnAim;
    public Vector3 cameraPivotOffsetOnAim;
    public bool changeCameraFovOnAim = true;
    public float cameraFovOnAim = 45;
}
