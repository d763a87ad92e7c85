using CitySim.Bridge;
using Veyra.Play.Offers;
using Veyra.Protocol;

namespace Veyra.Play.Driving;

/// <summary>
/// Lets the player take a car from the simulated traffic. The server turns it into a normal vehicle, which the player then enters.
/// </summary>
public sealed class TrafficCarOffer
{
    const string Icon = "UI/Signs/car.sign";

    /// <summary>Seconds to wait for the vehicle to appear.</summary>
    const float LongestWait = 5;

    /// <summary>Half of a car's width in metres.</summary>
    const float HalfWidth = 0.9f;

    int tip = -1;
    bool isAsking;

    /// <summary>Raised when the prompt is shown. The prompts of normal vehicles are then hidden.</summary>
    public event Action? Shown;

    /// <summary>Whether a normal vehicle is near. It has priority over passing traffic.</summary>
    public bool GivesWay
    {
        private get;
        set
        {
            field = value;
            if (value)
                Withdraw();
            else
                ShowAgain();
        }
    }

    public void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.PlayerCloseToCar, ShowAgain);
        MetrovaEvent.Subscribe(CityEvents.PlayerOutOfCar, Withdraw);
    }

    public void End()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PlayerCloseToCar, ShowAgain);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerOutOfCar, Withdraw);
        Withdraw();
    }

    public void Withdraw()
    {
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
    }

    /// <summary>Shows the prompt if the player stands next to the car and can enter it.</summary>
    public void ShowAgain()
    {
        if (tip > 0 || GivesWay || Place == null || PlayerManager.Controller.Alive() is not
            { InteractCompNew.DrivingComp.CanEnterCar: true, PlayerGetOnVehicleComp.IsGettingOn: false })
            return;
        Shown?.Invoke();
        tip = MuiUtil.AddInteractTip(Phrase.Of("征用"), Icon, Ask, Away, static () => Place + Vector3.UnitY, OfferKind.Rest);
    }

    static Vector3? Place => DefaultWorldUtils.DefaultWorld?.System<PlayerEnterCarStatePresenter>().PlaceOfOffer;

    /// <summary>
    /// Returns the distance to the side of the car. It determines the order of the prompts: the nearest object comes first.
    /// </summary>
    static float Away() => Place is { } place && PlayerManager.PlayerTransform is { } player
        ? Math.Max(Vector3.Distance(place, player.Position) - HalfWidth, 0) : 0;

    internal void Ask()
    {
        if (isAsking || PlayerManager.Controller.Alive() is not { InteractCompNew.DrivingComp: { IsDriving: false, CanEnterCar: true } })
            return;
        InputManager.InputEvent.SendEvent(InputEventId.Aim, false);
        MetrovaEvent.SendEvent(CityEvents.PlayerEnterCar, (id, place, angles, colors) => Take(id, place, angles, colors).Forget());
    }

    async Task Take(int id, Vector3 place, Vector3 angles, IReadOnlyList<(Vector3, Vector3)> colors)
    {
        isAsking = true;
        Vehicle? vehicle = null;
        try
        {
            vehicle = await Request(id, place, angles, colors);
        }
        finally
        {
            isAsking = false;
            MetrovaEvent.SendEvent(vehicle == null ? CityEvents.PlayerLeaveCar : CityEvents.PlayerInCar);
        }
        if (vehicle == null)
            return;
        Withdraw();
        // The player may have died in the meantime.
        PlayerManager.Controller.Alive()?.PlayerGetOnVehicleComp.GetOn(vehicle, ride: false);
    }

    /// <summary>Requests the vehicle. Returns null if the server refuses or the vehicle doesn't appear.</summary>
    static async Task<Vehicle?> Request(int id, Vector3 place, Vector3 angles, IReadOnlyList<(Vector3, Vector3)> colors)
    {
        var request = new OnTrafficVehicleReq { VehicleCfgId = id, Location = place.ToNetVec3(), Rotation = angles.ToNetVec3() };
        foreach (var (first, second) in colors)
        {
            request.ColorList.Add(Of(first));
            if (second != first)
                request.ColorList.Add(Of(second));
        }
        var answer = await NetCmd.OnTrafficVehicle(request);
        if (!answer.IsOk())
            return null;
        for (var waited = 0f; waited < LongestWait; waited += Time.Delta)
        {
            if (VehicleManager.TryQuery(answer.Data.VehicleEntity, out var vehicle))
                return vehicle;
            await Frame.Next();
        }
        return null;

        static IVector3 Of(Vector3 color) => new() { X = (int)color.X, Y = (int)color.Y, Z = (int)color.Z };
    }
}
