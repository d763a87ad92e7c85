using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// <summary>Shows the prompts at the doors of the player's garages: to manage the vehicles on foot, or to park the current one.</summary>
public sealed class GarageOffers : BaseManager<GarageOffers>
{
    const string Icon = "UI/Signs/car.sign";

    /// <summary>Distance in metres from the garage door up to which players on foot get an offer.</summary>
    const float OnFoot = 3.5f;

    /// <summary>Distance in metres from the garage door up to which drivers get an offer.</summary>
    const float AtTheWheel = 18;

    /// <summary>Speed in km/h up to which drivers get an offer.</summary>
    const float Slow = 10;

    /// <summary>Seconds in which the screen fades to black, and back again.</summary>
    const float Fade = 0.4f;

    /// <summary>ID of the home whose garage is available to all players.</summary>
    const int Everybodys = 1;

    (int House, bool Drives) offered;
    int tip = -1;

    internal static async Task Open(int house)
    {
        if (await UIManager.Open<GaragePanel>() is { } panel)
            await panel.SetGarageCfgId(house);
    }

    /// <summary>Parks the vehicle. The player enters the garage with it, except for the public one, which has no interior.</summary>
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

    /// <summary>Returns the distance to the door. It determines the order of the prompts: the nearest object comes first.</summary>
    static float Away(int house) =>
        PlayerManager.PlayerTransform is { } player ? Vector3.Distance(ConfigLoader.HouseMap[house].coordinate, player.Position) : 0;

    static (int House, bool Drives) Find(Vehicle? vehicle)
    {
        if (PlayerManager.Controller.Alive() is not { } player || WorldMissionManager.IsInWorldMission)
            return default;
        var drives = vehicle != null && vehicle.Driver == player && vehicle.speed < Slow && vehicle.IsOwn;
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
