/*
 * Holds the dialogue's camera views and occlusion settings as a data asset.
 */
using Engine.Assets;

namespace Veyra.Gameplay.Modules.BigWorld;

public sealed class DialogueCameraConfig : DataAsset
{
    public CameraView[] CameraViews = [];
    public CameraOcclusionDetectionConfig cameraOcclusionDetectionsConfig = new();
}
