/*
 * Loads its settings, builds a follow and an occlusion component from them, and hands the camera
 * kit a pivot, pitch and arm length when the target changes. Until OnInit has finished, the
 * default settings are in use.
 */
using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Close behind the player, for small rooms.
public sealed class IndoorMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    IndoorCameraConfig _config = new();

    public override async Task OnInit()
    {
        _config = await CameraManager.LoadConfig<IndoorCameraConfig>("IndoorCameraConfig");
        _cameraComps.Add(new CameraFollowTargetComp(_cameraKit, _config.cameraFollowTargetConfig));
        _cameraComps.Add(new CameraOcclusionDetectionComp(_cameraKit, _config.cameraOcclusionDetectionConfig));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        _cameraKit.OriginalPivotPosition = _config.pivotLocalPosition;
    }

    public override void SwitchTarget(Transform target, bool needTransition)
    {
        // The pitch is read from the camera as it stands, so a switch keeps the present up or down
        // angle.
        var placement = new CameraPlacement(_cameraKit.CameraTrans.WorldAngles.X, _config.pivotLocalPosition, _config.armLength) { InScreenSpace = true };
        _cameraKit.SwitchTarget(target, placement, needTransition ? _config.targetSwitchTweenParam : null);
    }
}
