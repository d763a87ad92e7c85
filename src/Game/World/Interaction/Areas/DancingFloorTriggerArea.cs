namespace Veyra.World.Interaction;

/// Before a stage: from an object of its room one sees the dance best.
public sealed class DancingFloorTriggerArea : PlayerArea
{
    public Transform? CameraTarget;
}
