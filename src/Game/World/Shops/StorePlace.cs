using Engine.Physics;

namespace Veyra.World.Shops;

/// <summary>
/// A trigger area in which the player is served. Objects in its room mark where the player stands and where the camera is.
/// </summary>
public abstract class StorePlace : Component, ITriggerReceiver
{
    /// <summary>Position and direction of the player while being served.</summary>
    public Transform? PlayerTarget;

    public Transform? CameraTarget;

    /// <summary>Smallest angle of the camera around the player, in degrees from <see cref="CameraTarget"/>.</summary>
    public float CameraRotaMin = -60;

    /// <summary>Largest angle of the camera around the player, in degrees from <see cref="CameraTarget"/>.</summary>
    public float CameraRotaMax = 60;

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
