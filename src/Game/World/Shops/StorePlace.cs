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

    /// <summary>
    /// The player's collider while it is in the area; otherwise null. When the player leaves the scene, the collider leaves the area only
    /// after <see cref="PlayerManager.Controller"/> has been reset.
    /// </summary>
    Collider? visitor;

    protected override void OnDisable() => Leave();

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (visitor is not null || other != PlayerManager.Controller?.Capsule)
            return;
        visitor = other;
        EventManager.SendEvent(StoreEvents.ReachStorePlace, this);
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
        EventManager.SendEvent(StoreEvents.LeaveStorePlace, this);
    }
}
