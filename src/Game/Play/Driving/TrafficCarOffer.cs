using CitySim.Bridge;
using Veyra.Play.Offers;
using Veyra.Protocol;

namespace Veyra.Play.Driving;

/// Lets the player take a car out of the traffic. The server makes a vehicle of it, into which he gets at once.
public sealed class TrafficCarOffer
{
    const string Icon = "UI/Signs/car.sign";

    /// Seconds in which the vehicle has to appear.
    const float LongestWait = 5;

    /// Metres.
    const float HalfWidth = 0.9f;

    int tip = -1;
    bool isNear, isAsking;

    /// Then no vehicle of the game is.
    public event Action? Shown;

    /// He stands at a vehicle of the game: he means that one, whatever drives past.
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
        MetrovaEvent.Subscribe(CityEvents.PlayerCloseToCar, Show);
        MetrovaEvent.Subscribe(CityEvents.PlayerOutOfCar, Forget);
    }

    public void End()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PlayerCloseToCar, Show);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerOutOfCar, Forget);
        Forget();
    }

    public void Withdraw()
    {
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
    }

    /// Once he stands beside the car and has his hands free.
    public void ShowAgain()
    {
        if (!isNear || tip > 0 || GivesWay || PlayerManager.Controller.Alive() is not
            { InteractCompNew.DrivingComp.CanEnterCar: true, PlayerGetOnVehicleComp.IsGettingOn: false })
            return;
        Shown?.Invoke();
        tip = MuiUtil.AddInteractTip(Phrase.Of("征用"), Icon, Ask, Away, static () => Place + Vector3.UnitY, OfferKind.Rest);
    }

    static Vector3? Place => DefaultWorldUtils.DefaultWorld?.System<PlayerEnterCarStatePresenter>().PlaceOfOffer;

    /// To its side: what stands nearer has the first key.
    static float Away() => Place is { } place && PlayerManager.PlayerTransform is { } player
        ? Math.Max(Vector3.Distance(place, player.Position) - HalfWidth, 0) : 0;

    void Show()
    {
        isNear = true;
        ShowAgain();
    }

    void Forget()
    {
        isNear = false;
        Withdraw();
    }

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
        Forget();
        // He may have died since.
        PlayerManager.Controller.Alive()?.PlayerGetOnVehicleComp.GetOn(vehicle, ride: false);
    }

    /// None when the server refuses, or when nothing comes of it.
    static async Task<Vehicle?> Request(int id, Vector3 place, Vector3 angles, IReadOnlyList<(Vector3, Vector3)> colors)
    {
        var request = new OnTrafficVehicleReq { VehicleCfgId = id, Location = place.ToNetVec3(), Rotation = angles.ToNetVec3() };
        foreach (var (first, second) in colors)
        {
            request.ColorList.Add(Of(first));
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
