namespace Veyra.World.Interaction;

/// <summary>The area in front of a stage. An object in the room marks the camera for watching the dance.</summary>
public sealed class DancingFloorTriggerArea : PlayerArea
{
    public Transform? CameraTarget;
}
