namespace Veyra.World.Cameras;

/// <summary>Shows the speaker of each line in a dialogue from a view that is blocked as little as possible.</summary>
public sealed class DialogueMode : CameraModeBase
{
    /// <summary>Distance in metres between the player and the line of sight below which the player hides the speaker.</summary>
    const float BodyWidth = 0.4f;

    DialogueCameraConfig dialogueCameraConfig = new();
    CameraView? chosen;

    /// <summary>
    /// Position of the speaker's head relative to the speaker. It is measured when the view is chosen, so that nods don't move the camera.
    /// </summary>
    Vector3 head;

    public DialogueMode(CameraKit cameraKit) : base(cameraKit) => Listen(CameraEvents.SwitchCameraView, SwitchCameraView);

    public override async Task OnInit()
    {
        dialogueCameraConfig = await CameraManager.LoadConfig<DialogueCameraConfig>("DialogueCameraConfig");
        cameraComps.Add(new CameraOcclusionDetectionComp(cameraKit, dialogueCameraConfig.cameraOcclusionDetectionsConfig));
    }

    public override void OnDisable()
    {
        base.OnDisable();
        chosen = null;
    }

    public override void OnLateUpdate()
    {
        if (chosen == null || cameraKit.CurrTarget.Alive() is null)
            return;
        ApplyCameraConfig(chosen);
        base.OnLateUpdate();
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        cameraKit.SetTarget(target);
        SwitchCameraView();
    }

    /// <summary>Chooses a random view among those that are blocked least.</summary>
    void SwitchCameraView()
    {
        if (dialogueCameraConfig.CameraViews.Length == 0 || cameraKit.CurrTarget.Alive() is not { } target)
            return;
        head = HeadOf(target) - target.Position;
        var scores = dialogueCameraConfig.CameraViews.Select(view => (View: view, Hidden: HiddenPart(view, target))).ToArray();
        var least = scores.Min(static score => score.Hidden);
        var best = Array.FindAll(scores, score => score.Hidden == least);
        chosen = best[Random.Shared.Next(best.Length)].View;
        ApplyCameraConfig(chosen);
    }

    static Vector3 HeadOf(Transform speaker)
    {
        const float usual = 1.6f;
        return speaker.Object.Get<MonsterController>()?.AnimationComp.LayerPlayer.FindHead() ?? speaker.Position + Vector3.UnitY * usual;
    }

    /// <summary>Returns the part of the way between speaker and camera, in metres, that is blocked. The player blocks all of it.</summary>
    float HiddenPart(CameraView view, Transform target)
    {
        ApplyCameraConfig(view);
        var origin = target.Position + head;
        var way = cameraKit.CameraTrans.Position - origin;
        if (IsPlayerBetween(origin, way))
            return view.ArmLength;
        var layers = Layers.Mask(dialogueCameraConfig.cameraOcclusionDetectionsConfig.collisionLayers);
        return CameraPhysics.RaycastWithExclusionCollider(origin, way, view.ArmLength, out var hit, layers)
            ? view.ArmLength - hit.Distance : 0;
    }

    static bool IsPlayerBetween(Vector3 origin, Vector3 way)
    {
        if (PlayerManager.PlayerTransform is not { } player)
            return false;
        var (flat, toPlayer) = (way with { Y = 0 }, (player.Position - origin) with { Y = 0 });
        var along = Math.Clamp(Vector3.Dot(toPlayer, flat) / Math.Max(flat.LengthSquared(), 0.01f), 0, 1);
        return Vector3.Distance(toPlayer, flat * along) < BodyWidth;
    }

    void ApplyCameraConfig(CameraView view)
    {
        var yaw = cameraKit.CurrTarget!.WorldAngles.Y + view.RotationOffset.Y;
        var headFromCamera = Vector3.Transform(head, Angles.ToRotation(new Vector3(0, -yaw, 0)));
        cameraKit.SetCameraParams(new CameraPlacement(view.RotationOffset.X, headFromCamera + view.PositionOffset, view.ArmLength)
            { HorizontalAngle = view.RotationOffset.Y, InScreenSpace = true });
        cameraKit.Camera.FieldOfView = view.FieldOfView;
    }
}
