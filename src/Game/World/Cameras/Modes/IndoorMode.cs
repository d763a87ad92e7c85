/*
 * Keeps the camera close to its target with a short arm. OnInit loads the settings and builds the
 * follow and occlusion components from them, so it must finish before OnEnable and SwitchTarget,
 * which would otherwise use the defaults.
 */
namespace Veyra.World.Cameras;

/// <summary>Stays close behind the player, for small rooms.</summary>
public sealed class IndoorMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    IndoorCameraConfig config = new();

    public override async Task OnInit()
    {
        config = await CameraManager.LoadConfig<IndoorCameraConfig>("IndoorCameraConfig");
        cameraComps.Add(new CameraFollowTargetComp(cameraKit, config.cameraFollowTargetConfig));
        cameraComps.Add(new CameraOcclusionDetectionComp(cameraKit, config.cameraOcclusionDetectionConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.OriginalPivotPosition = config.pivotLocalPosition;
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        // Passes on the current pitch and gives no HorizontalAngle, so the kit keeps the yaw too.
        var placement = new CameraPlacement(cameraKit.CameraTrans.WorldAngles.X, config.pivotLocalPosition, config.armLength)
            { InScreenSpace = true };
        cameraKit.SwitchTarget(target, placement, needTransition ? config.targetSwitchTweenParam : null);
    }
}
