using Engine.Physics;

namespace Veyra.World.Shops;

/// A trigger in which the player is served. Objects of its room say where he is then, and from where he is seen.
public abstract class StorePlace : Component, ITriggerReceiver
{
    /// Where he stands or sits, and where he looks.
    public Transform? PlayerTarget;

    public Transform? CameraTarget;

    /// How far the camera may go around him, in degrees from there.
    public float CameraRotaMin = -60, CameraRotaMax = 60;

    bool isInside;

    protected override void OnDisable() => Leave();

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (isInside || other != PlayerManager.Controller?.Capsule)
            return;
        isInside = true;
        EventManager.SendEvent(StoreEvents.ReachStorePlace, this);
    }

    void ITriggerReceiver.OnTriggerExit(Collider other)
    {
        if (other == PlayerManager.Controller?.Capsule)
            Leave();
    }

    void Leave()
    {
        if (!isInside)
            return;
        isInside = false;
        EventManager.SendEvent(StoreEvents.LeaveStorePlace, this);
    }
}
