using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>
/// A trigger area in which the local player can do something, such as calling a lift. The user interface listens to <see
/// cref="AreaEvents"/>.
/// </summary>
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
