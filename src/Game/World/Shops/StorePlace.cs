using Veyra.World.Interaction;

namespace Veyra.World.Shops;

/// <summary>
/// An area in which the player is served, announced by <see cref="StoreEvents"/>. Objects in its room mark where the player stands and
/// where the camera is.
/// </summary>
public abstract class StorePlace : PlayerArea
{
    /// <summary>Position and direction of the player while being served.</summary>
    public Transform? PlayerTarget;

    public Transform? CameraTarget;

    /// <summary>Smallest angle of the camera around the player, in degrees from <see cref="CameraTarget"/>.</summary>
    public float CameraRotaMin = -60;

    /// <summary>Largest angle of the camera around the player, in degrees from <see cref="CameraTarget"/>.</summary>
    public float CameraRotaMax = 60;

    protected override void TellOfEntry() => EventManager.SendEvent(StoreEvents.ReachStorePlace, this);

    protected override void TellOfExit() => EventManager.SendEvent(StoreEvents.LeaveStorePlace, this);
}
