using Veyra.Config;
using Veyra.Play.Homes;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// <summary>
/// Handles the inside of a home's garage: its doors, the workbench where the owner manages the vehicles, and the gate, which the player
/// passes by driving off.
/// </summary>
public sealed class GarageDoors : BaseManager<GarageDoors>
{
    const string GarageIcon = "UI/Signs/car.sign", HomeIcon = "UI/Signs/house.sign", ExitIcon = "UI/Signs/exit.sign";

    /// <summary>Maximum distance to a door in metres.</summary>
    const float Reach = 1.2f;

    /// <summary>Maximum distance to the workbench in metres.</summary>
    const float BenchReach = 1.7f;

    /// <summary>Distance in metres that a vehicle must move before it leaves the garage.</summary>
    const float DrivesOff = 0.6f;

    /// <summary>Position of the workbench relative to the first space.</summary>
    static readonly Vector3 bench = new(0, 0, -3);

    readonly LastingOffer entering = new(), returning = new(), leaving = new(), managing = new();

    /// <summary>Original position of the player's vehicle, or null if the player isn't in one.</summary>
    Vector3? from;

    bool isOnWay;

    protected override Task OnInit()
    {
        Listen(PlaceEvents.EnterScene, _ =>
        {
            foreach (var offer in new[] { entering, returning, leaving, managing })
                offer.Forget();
            (from, isOnWay) = (null, false);
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (HouseManager.Here == null || PlayerManager.Controller.Alive() is not { } player || !MuiPanelOpenTool.IsMainHudShown
            || !ConfigLoader.GarageMap.TryGetValue(HouseManager.GetCurGarageCfgId(), out var garage))
            return;
        var isFree = player.FsmComp.CurrentState is MoveState;
        entering.Set(IsNear(garage.enterObjectPosition, Reach), "进入车库", GarageIcon,
            static () => Pass(NetCmd.EnterGarage(new PossessionTeleportReq())).Forget());
        returning.Set(IsNear(garage.goHouseObjectPosition, Reach), "进入公寓", HomeIcon,
            static () => Pass(NetCmd.ReturnPossession(new PossessionTeleportReq())).Forget());
        leaving.Set(IsNear(garage.goWorldObjectPosition, Reach), "离开车库", ExitIcon,
            static () => NetCmd.LeavePossession(new LeavePossessionReq { IsGarage = true }).Forget());
        var isAtBench = HouseManager.IsAtHome
            && IsNear(ConfigLoader.GarageSpotMap[garage.spotList[0]].position + bench, BenchReach);
        managing.Set(isAtBench, "车辆管理", GarageIcon,
            static () => GarageOffers.Open(HouseManager.Here!.HouseCfgId).Forget());
        WatchWheel(player);

        bool IsNear(Vector3 place, float reach) => isFree && Vector3.DistanceSquared(place, player.Transform.Position) < reach * reach;
    }

    void WatchWheel(PlayerController player)
    {
        if (DrivenVehicle.Find() is not { } vehicle || vehicle.Driver != player || player.FsmComp.CurrentState is not DrivingCarState)
            from = null;
        else if (from is not { } start)
            from = vehicle.Transform.Position;
        else if (!isOnWay && Vector3.DistanceSquared(start, vehicle.Transform.Position) > DrivesOff * DrivesOff)
            DriveOut(vehicle).Forget();
    }

    /// <summary>
    /// Drives the vehicle out of the garage. If the server refuses this, the player can try again from the current position.
    /// </summary>
    async Task DriveOut(Vehicle vehicle)
    {
        isOnWay = true;
        var request = new LeavePossessionReq { IsGarage = true, VehicleUnique = vehicle.Data?.VehicleOwner?.VehicleUniqueId ?? 0 };
        if (!(await NetCmd.LeavePossession(request)).IsOk())
            (from, isOnWay) = (null, false);
    }

    /// <summary>Moves the player through a door, to the position in the server's answer.</summary>
    static async Task Pass(Task<Result<TeleportToPointNtf>> way)
    {
        if (await way is var there && there.IsOk())
            Map.Teleport.Start(there.Data);
    }
}
