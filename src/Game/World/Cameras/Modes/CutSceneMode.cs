using Engine.Cameras;

namespace Veyra.World.Cameras;

/// Shows a camera of its own, which the scene moves.
public sealed class CutSceneMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    /// From then on the picture cuts to it.
    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var name = modeVirtualCamera!.Object.Name;
        var blends = cameraKit.RigBrain.CustomBlends;
        blends.RemoveAll(blend => blend.To == name);
        if (!needTransition)
            blends.Add(new CustomBlend(CameraBrain.AnyCamera, name, CameraBlend.Cut));
    }
}
