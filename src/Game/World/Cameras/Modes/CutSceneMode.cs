using Engine.Cameras;

namespace Veyra.World.Cameras;

/// <summary>Shows a virtual camera that the scene moves.</summary>
public sealed class CutSceneMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    /// <summary>
    /// Sets how the picture changes to this mode's camera: with a cut if <paramref name="needTransition"/> is false, otherwise with the
    /// usual blend.
    /// </summary>
    public override void SwitchTarget(Transform target, bool needTransition)
    {
        var name = modeVirtualCamera!.Object.Name;
        var blends = cameraKit.RigBrain.CustomBlends;
        blends.RemoveAll(blend => blend.To == name);
        if (!needTransition)
            blends.Add(new CustomBlend(CameraBrain.AnyCamera, name, CameraBlend.Cut));
    }
}
