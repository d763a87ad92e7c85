namespace Veyra.World.Cameras;

/// Glides to the player's head and wanders in a figure of eight that calms down.
public sealed class DeathMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    DeathCameraConfig config = new();
    Vector3 way, glided, wandered;
    float time;

    public override async Task OnInit() => config = await CameraManager.LoadConfig<DeathCameraConfig>("DeathCameraConfig");

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.DeathEffectDuration = config.focusPointSwitchDuration + config.unsteadyDuration;
        time = 0;
        glided = default;
        wandered = default;
        way = default;
        if (PlayerManager.Controller.Alive()?.AnimationComp.LayerPlayer.Bone("Head") is not { } head)
            return;
        var camera = cameraKit.CameraTrans;
        cameraKit.OriginalArmLength = config.armLength;
        way = head.Position - camera.Forward * config.armLength - camera.Position;
    }

    public override void OnLateUpdate()
    {
        if (time >= cameraKit.DeathEffectDuration)
            return;
        time = Math.Min(time + Time.Delta, cameraKit.DeathEffectDuration);
        var share = EaseEvaluate.Evaluate(config.focusPointSwitchEaseType, Math.Min(time, config.focusPointSwitchDuration),
            config.focusPointSwitchDuration);
        var glide = way * share;
        var wander = Wander();
        cameraKit.CameraTrans.Position += glide - glided + wander - wandered;
        glided = glide;
        wandered = wander;
    }

    /// A lemniscate in the plane of the picture.
    Vector3 Wander()
    {
        var range = float.Lerp(config.maxShakeRange, config.minShakeRange, time / cameraKit.DeathEffectDuration);
        var (sin, cos) = MathF.SinCos(time * config.shakeSpeed);
        var x = range * MathF.Sqrt(2) * cos / (sin * sin + 1);
        return cameraKit.CameraTrans.Right * x + cameraKit.CameraTrans.Up * (x * sin);
    }
}
