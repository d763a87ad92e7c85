using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// At the door of a garage of his: on foot he looks after his vehicles, and in one of them he drives in.
public sealed class GarageOffers : BaseManager<GarageOffers>
{
    const string Icon = "UI/Signs/car.sign";

    /// Metres from the door, and kilometres an hour.
    const float OnFoot = 3.5f, AtTheWheel = 18, Slow = 10;

    /// Seconds in which the screen goes dark, and comes back.
    const float Fade = 0.4f;

    /// The row of House whose garage is everybody's.
    const int Everybodys = 1;

    (int House, bool Drives) offered;
    int tip = -1;

    internal static async Task Open(int house)
    {
        if (await UIManager.Open<GaragePanel>() is { } panel)
            await panel.SetGarageCfgId(house);
    }

    /// The garage of a home is entered; the first one has no inside, and he stands before its door.
    static void Park(Vehicle vehicle, int house)
    {
        if (ConfigLoader.HouseMap[house].subSceneId > 0)
            NetCmd.DriveToPossession(new DriveToPossessionReq { PossessionCfgId = house }).Forget();
        else
            MuiUtil.ShowBlackFadeIn(Fade, () =>
            {
                if (vehicle.Alive() != null)
                    NetCmd.VehicleEnterParking(new VehicleEnterParkingNtf { VehicleEntity = vehicle.NetId, ParkingEntity = (ulong)house });
                MuiUtil.HideBlackFadeOut(2 * Fade);
            });
    }

    protected override void OnUpdate(float deltaTime)
    {
        var vehicle = DrivenVehicle.Find();
        var now = Find(vehicle);
        if (now != offered)
            Offer(now, vehicle);
    }

    void Offer((int House, bool Drives) now, Vehicle? vehicle)
    {
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
        offered = now;
        if (now.House != 0)
            tip = now.Drives ? MuiUtil.AddInteractTip(Phrase.Of("停入车库"), Icon, () => Park(vehicle!, now.House))
                : MuiUtil.AddInteractTip(Phrase.Of("车辆管理"), Icon, () => Open(now.House).Forget(), () => Away(now.House));
    }

    /// What stands nearer than the door has the first key.
    static float Away(int house) =>
        PlayerManager.PlayerTransform is { } player ? Vector3.Distance(ConfigLoader.HouseMap[house].coordinate, player.Position) : 0;

    static (int House, bool Drives) Find(Vehicle? vehicle)
    {
        if (PlayerManager.Controller.Alive() is not { } player || WorldMissionManager.IsInWorldMission)
            return default;
        var drives = vehicle != null && vehicle.Driver == player && vehicle.speed < Slow
            && vehicle.Data?.VehicleOwner?.OwnerId == player.Data?.BaseInfo?.RoleId;
        if (!drives && player.FsmComp?.CurrentState is not MoveState)
            return default;
        var (place, reach) = (player.Transform.Position, drives ? AtTheWheel : OnFoot);
        foreach (var house in ConfigLoader.HouseMap.Values)
            if (house.garageId != 0 && Vector3.DistanceSquared(house.coordinate, place) < reach * reach
                && (house.id == Everybodys || StoreManager.Garage.Data.Garages.ContainsKey(house.id)))
                return (house.id, drives);
        return default;
    }
}
