namespace Veyra.World.Player;

/// <summary>Puts the player on the street when the server's record no longer has the player in a vehicle.</summary>
public sealed class PlayerForceOffCarComp : Comp, IUpdate
{
    PlayerController player = null!;
    ulong seatedIn;

    public void OnUpdate(float dt)
    {
        var now = DataManager.Player?.PersonStatus is { IsDriving: true } status ? status.DriveVehicleId : 0;
        var isOut = now == 0 && seatedIn != 0;
        seatedIn = now;
        if (isOut && player.FsmComp.CurrentState is (SeatedStateBase or SurfCarState) and VehicleStateBase state)
            state.StandUp(isServersWish: true);
    }

    protected override void OnAdd(ICompOwner owner) => player = (PlayerController)owner;

    protected override void OnClear() => seatedIn = 0;
}
