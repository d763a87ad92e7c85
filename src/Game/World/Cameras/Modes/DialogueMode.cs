namespace Veyra.World.Cameras;

/// <summary>Shows the speaker of each line in a dialogue from a view that is blocked as little as possible.</summary>
public sealed class DialogueMode : CameraModeBase
{
    DialogueCameraConfig dialogueCameraConfig = new();
    CameraView? chosen;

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
        var scores = dialogueCameraConfig.CameraViews.Select(view => (View: view, Hidden: HiddenPart(view, target))).ToArray();
        var least = scores.Min(static score => score.Hidden);
        var best = Array.FindAll(scores, score => score.Hidden == least);
        chosen = best[Random.Shared.Next(best.Length)].View;
        ApplyCameraConfig(chosen);
    }

    /// <summary>Returns the part of the way between speaker and camera, in metres, that is blocked.</summary>
    float HiddenPart(CameraView view, Transform target)
    {
        ApplyCameraConfig(view);
        var origin = target.Position + Vector3.UnitY * view.PositionOffset.Y;
        var layers = Layers.Mask(dialogueCameraConfig.cameraOcclusionDetectionsConfig.collisionLayers);
        return CameraPhysics.RaycastWithExclusionCollider(origin, cameraKit.CameraTrans.Position - origin, view.ArmLength, out var hit,
            layers) ? view.ArmLength - hit.Distance : 0;
    }

    void ApplyCameraConfig(CameraView view)
    {
        cameraKit.SetCameraParams(new CameraPlacement(view.RotationOffset.X, view.PositionOffset, view.ArmLength)
            { HorizontalAngle = view.RotationOffset.Y, InScreenSpace = true });
        cameraKit.Camera.FieldOfView = view.FieldOfView;
    }
}
