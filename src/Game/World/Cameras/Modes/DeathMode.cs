using System.Numerics;

namespace Veyra.World.Cameras;

/// <summary>
/// Moves to the dead player's head and sways there. If another character has killed the player, the camera then shows the killer: from the
/// player's position, from near, and from above.
/// </summary>
public sealed class DeathMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    DeathCameraConfig config = new();
    Vector3 way, glided, wandered;
    float time;
    Quaternion turn;
    bool isMissionFailed;

    /// <summary>The character who killed the player; null if there is none.</summary>
    public Transform? Murderer { get; private set; }

    /// <summary>Seconds for which the player's own body is shown before the killer.</summary>
    public float Patience => config.rotateToMurdererDuration;

    public override async Task OnInit() => config = await CameraManager.LoadConfig<DeathCameraConfig>("DeathCameraConfig");

    public void SetMurderer(Transform? murderer) => Murderer = murderer == PlayerManager.PlayerTransform ? null : murderer;

    /// <summary>Lets the camera stay where it is, because the result of the mission is shown now.</summary>
    internal void OnMissionFailed() => isMissionFailed = true;

    public override void OnEnable()
    {
        base.OnEnable();
        isMissionFailed = false;
        turn = cameraKit.CameraTrans.Rotation;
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
        if (Murderer.Alive() is { } murderer)
        {
            time += Time.Delta;
            if (!isMissionFailed)
                Face(murderer);
            return;
        }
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

    void Face(Transform murderer)
    {
        var camera = cameraKit.CameraTrans;
        var point = At(config.focusMurdererPointRelativePosition);
        if (time > config.focusMurdererDuration)
        {
            // Indoors, a wall or the ceiling may leave no room for the view from above.
            var above = At(config.birdViewLensRelativePosition) - point;
            var isNear = time < config.focusMurdererDuration + config.closeupDuration
                || TPSCameraController.Instance.FreeShare(point, above) < 1;
            var way = isNear ? At(config.closeupLensRelativePosition) - point : above;
            camera.Position = point + way * TPSCameraController.Instance.FreeShare(point, way);
            camera.LookAt(point);
            return;
        }
        camera.LookAt(point);
        camera.Rotation = Quaternion.Slerp(turn, camera.Rotation,
            EaseEvaluate.Evaluate(config.focusMurdererEaseType, time, config.focusMurdererDuration));

        Vector3 At(Vector3 place) => murderer.Position + Vector3.Transform(place,
            Angles.ToRotation(new Vector3(0, murderer.WorldAngles.Y, 0)));
    }

    /// <summary>Returns the swaying as an offset, which follows a figure of eight in the plane of the picture.</summary>
    Vector3 Wander()
    {
        var range = float.Lerp(config.maxShakeRange, config.minShakeRange, time / cameraKit.DeathEffectDuration);
        var (sin, cos) = MathF.SinCos(time * config.shakeSpeed);
        var x = range * MathF.Sqrt(2) * cos / (sin * sin + 1);
        return cameraKit.CameraTrans.Right * x + cameraKit.CameraTrans.Up * (x * sin);
    }
}
