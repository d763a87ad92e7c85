using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>
/// A trigger area in which the local player can do something, such as calling a lift. The user interface listens to <see
/// cref="AreaEvents"/>.
/// </summary>
public abstract class PlayerArea : Component, ITriggerReceiver
{
    /// <summary>
    /// The player's body that is in the area; null if none. When the player leaves the scene, it goes after <see cref="PlayerManager"/> has
    /// forgotten it.
    /// </summary>
    Collider? visitor;

    protected override void OnDisable() => Leave();

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (visitor is not null || other != PlayerManager.Controller?.Capsule)
            return;
        visitor = other;
        EventManager.SendEvent(AreaEvents.EnterArea, this);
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
        EventManager.SendEvent(AreaEvents.LeaveArea, this);
    }
}
