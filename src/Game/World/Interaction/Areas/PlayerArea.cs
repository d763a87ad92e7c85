using Engine.Physics;

namespace Veyra.World.Interaction;

/// A trigger in which something is offered to the player. Whoever shows that listens to AreaEvents.
public abstract class PlayerArea : Component, ITriggerReceiver
{
    public bool HasPlayer { get; private set; }

    protected override void OnDisable() => Leave();

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (HasPlayer || other != PlayerManager.Controller?.Capsule)
            return;
        HasPlayer = true;
        EventManager.SendEvent(AreaEvents.EnterArea, this);
    }

    void ITriggerReceiver.OnTriggerExit(Collider other)
    {
        if (other == PlayerManager.Controller?.Capsule)
            Leave();
    }

    void Leave()
    {
        if (!HasPlayer)
            return;
        HasPlayer = false;
        EventManager.SendEvent(AreaEvents.LeaveArea, this);
    }
}
