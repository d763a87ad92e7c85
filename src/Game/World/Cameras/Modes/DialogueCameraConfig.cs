/*
 * Supplies DialogueMode with its selectable views and occlusion settings.
 */
using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class DialogueCameraConfig : DataAsset
{
    public CameraView[] CameraViews = [];
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionsConfig = new();
}
