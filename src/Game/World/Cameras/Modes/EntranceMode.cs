namespace Veyra.World.Cameras;

/// Flies down from the sky to where the player sees himself from behind, and gives him his own view there.
[StandIn("the clouds on the way, which are a timeline, and the view of a teleport at the end")]
public sealed class EntranceMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    EntranceCameraConfig config = new();
    Spline track = null!;
    Tweener? flight;

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<EntranceCameraConfig>("EntranceCameraConfig");
        track = new Spline(config.track);
    }

    public override void OnEnable()
    {
        base.OnEnable();
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        InputManager.EnterMode<DisableAllMode>();
        var (blocked, free) = FindBlocked(player);
        Place(player, 0);
        flight = Tween.CreateAndPlay(0f, 1f, config.switchTweenParam.duration).SetEase(config.switchTweenParam.easeType)
            .OnUpdate(value => Place(player, Math.Clamp(value.Value, 0, 1) is var t && t > blocked && t < free ? free : t))
            .OnEnd(_ => OnMoveOnTrackEnd(player));
    }

    public override void OnDisable()
    {
        base.OnDisable();
        if (flight is { IsStop: false })
            InputManager.ExitMode<DisableAllMode>();
        flight?.Stop();
        flight = null;
    }

    /// The stretch of the track that goes through something; the camera leaps over it.
    (float From, float To) FindBlocked(Transform player)
    {
        var count = config.detectionSegmentCount;
        var layers = Layers.Mask(config.collisionLayers);
        var from = 1f;
        var to = 1f;
        for (var i = 0; i < count; i++)
        {
            var start = player.ToWorld(track.At((float)i / count));
            var end = player.ToWorld(track.At((i + 1f) / count));
            if (!CameraPhysics.RaycastWithExclusionCollider(start, end - start, Vector3.Distance(start, end), out _, layers))
                continue;
            from = Math.Min(from, (float)i / count);
            to = (i + 1f) / count;
        }
        return (from, to);
    }

    void Place(Transform player, float share)
    {
        if (player.IsDestroyed)
            return;
        var place = player.ToWorld(track.At(share));
        var seen = player.Position + Vector3.UnitY * 1.6f;
        modeVirtualCamera!.Transform.SetPose(place, Angles.Looking(seen - place, Vector3.UnitY));
    }

    void OnMoveOnTrackEnd(Transform player)
    {
        flight = null;
        cameraKit.TransitionDone = true;
        InputManager.ExitMode<DisableAllMode>();
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        if (!player.IsDestroyed)
            CameraManager.SwitchTarget(player, false, true);
    }
}
