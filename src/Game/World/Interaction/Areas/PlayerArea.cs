using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>
/// A trigger area in which the local player can do something, such as calling a lift. The user interface listens to <see
/// cref="AreaEvents"/>.
/// </summary>
public abstract class PlayerArea : Component, ITriggerReceiver
{
    /// <summary>
    /// The player's collider while it is in the area; otherwise null. When the player leaves the scene, the collider leaves the area only
    /// after <see cref="PlayerManager.Controller"/> has been reset.
    /// </summary>
    Collider? visitor;

    protected virtual void TellOfEntry() => EventManager.SendEvent(AreaEvents.EnterArea, this);

    protected virtual void TellOfExit() => EventManager.SendEvent(AreaEvents.LeaveArea, this);

    protected override void OnDisable() => Leave();

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (visitor is not null || other != PlayerManager.Controller?.Capsule)
            return;
        visitor = other;
        TellOfEntry();
    }

    void ITriggerReceiver.OnTriggerExit(Collider other)
    {
        if (ReferenceEquals(other, visitor))
            Leave();
    }

    void Leave()
    {
        if (visitor is null)
            return;
        visitor = null;
        TellOfExit();
    }
}
