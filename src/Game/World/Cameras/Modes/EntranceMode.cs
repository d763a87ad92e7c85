namespace Veyra.World.Cameras;

/// <summary>Flies down from the sky to the player, then switches to the player's own view.</summary>
public sealed class EntranceMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    /// <summary>Number of directions that are tested for the flight.</summary>
    const int Ways = 8;

    /// <summary>
    /// Penalty for each step by which the player is turned away from the original direction, as a share of the path: a turn has to free
    /// more than that.
    /// </summary>
    const float PriceOfTurning = 0.08f;

    readonly FlightClouds clouds = new();
    EntranceCameraConfig config = new();
    Spline track = null!;
    Tweener? flight;

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<EntranceCameraConfig>("EntranceCameraConfig");
        track = new Spline(config.track);
        await clouds.Load();
    }

    public override void OnEnable()
    {
        base.OnEnable();
        if (PlayerManager.Controller.Alive() is not { Transform: var player } controller)
            return;
        InputManager.EnterMode<DisableAllMode>(this);
        var (blocked, free) = TurnToSky(controller);
        Place(player, 0);
        clouds.Show(modeVirtualCamera!.Transform, areLeftBehind: true);
        flight = Tween.CreateAndPlay(0f, 1f, config.switchTweenParam.duration).SetEase(config.switchTweenParam.easeType)
            .OnUpdate(value => Place(player, Math.Clamp(value.Value, 0, 1) is var t && t > blocked && t < free ? free : t))
            .OnEnd(_ => OnMoveOnTrackEnd(player));
    }

    public override void OnDisable()
    {
        base.OnDisable();
        if (flight is { IsStop: false })
            InputManager.ExitModes(this);
        flight?.Stop();
        flight = null;
        clouds.Hide();
    }

    /// <summary>
    /// Turns the player so that the flight, which comes from behind, isn't blocked by houses. Prefers small turns. Returns the part of the
    /// path that is still blocked.
    /// </summary>
    (float From, float To) TurnToSky(PlayerController player)
    {
        var (place, angles) = (player.Transform.Position, player.Transform.WorldAngles);
        var (from, to) = FindBlocked(place, player.Transform.Rotation);
        var (best, cost) = (0, to - from);
        for (var i = 1; i < Ways && cost > 0; i++)
            if (FindBlocked(place, Turned(i)) is var other && other.To - other.From + Math.Min(i, Ways - i) * PriceOfTurning is var price
                && price < cost)
                (from, to, best, cost) = (other.From, other.To, i, price);
        if (best > 0)
            player.Motor.SetPositionAndRotation(place, Turned(best));
        return (from, to);

        System.Numerics.Quaternion Turned(int way) => Angles.ToRotation(new Vector3(0, angles.Y + 360f / Ways * way, 0));
    }

    /// <summary>Returns the blocked part of the path, as shares from 0 to 1. The camera skips it.</summary>
    (float From, float To) FindBlocked(Vector3 place, System.Numerics.Quaternion turn)
    {
        var count = config.detectionSegmentCount;
        var layers = Layers.Mask(config.collisionLayers);
        var from = 1f;
        var to = 1f;
        for (var i = 0; i < count; i++)
        {
            var start = place + Vector3.Transform(track.At((float)i / count), turn);
            var end = place + Vector3.Transform(track.At((i + 1f) / count), turn);
            // A wall is only detected from outside, so both directions are tested.
            if (!IsBlocked(start, end) && !IsBlocked(end, start))
                continue;
            from = Math.Min(from, (float)i / count);
            to = (i + 1f) / count;
        }
        return (from, to);

        bool IsBlocked(Vector3 start, Vector3 end) =>
            CameraPhysics.RaycastWithExclusionCollider(start, end - start, Vector3.Distance(start, end), out _, layers);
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
        InputManager.ExitModes(this);
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        if (!player.IsDestroyed)
            CameraManager.SwitchTarget(player, false, true);
    }
}
