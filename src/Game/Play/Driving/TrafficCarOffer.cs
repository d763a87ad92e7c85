using Veyra.Play.Offers;
using Veyra.Protocol;

namespace Veyra.Play.Driving;

/// Lets the player take a car out of the traffic. The server makes a vehicle of it, into which he gets at once.
public sealed class TrafficCarOffer
{
    const string Icon = "UI/Signs/car.sign";

    /// Seconds in which the vehicle has to appear.
    const float LongestWait = 5;

    int tip = -1;
    bool isAsking;

    /// Then nothing else is offered.
    public bool IsShown => tip > 0;

    public event Action? Shown;

    public void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.PlayerCloseToCar, Show);
        MetrovaEvent.Subscribe(CityEvents.PlayerOutOfCar, Withdraw);
    }

    public void End()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PlayerCloseToCar, Show);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerOutOfCar, Withdraw);
        Withdraw();
    }

    public void Withdraw()
    {
        if (tip > 0)
            MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
    }

    void Show()
    {
        if (IsShown || PlayerManager.Controller.Alive() is not { InteractCompNew.DrivingComp.IsDriving: false })
            return;
        Shown?.Invoke();
        tip = MuiUtil.AddInteractTip(Phrase.Of("征用"), Icon, Ask);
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
        try
        {
            var request = new OnTrafficVehicleReq { VehicleCfgId = id, Location = place.ToNetVec3(), Rotation = angles.ToNetVec3() };
            foreach (var (first, second) in colors)
            {
                request.ColorList.Add(Of(first));
                request.ColorList.Add(Of(second));
            }
            var answer = await NetCmd.OnTrafficVehicle(request);
            if (!answer.IsOk())
                return;
            Vehicle? vehicle;
            for (var waited = 0f; !VehicleManager.TryQuery(answer.Data.VehicleEntity, out vehicle); waited += Time.Delta)
            {
                if (waited > LongestWait)
                    return;
                await Frame.Next();
            }
            MetrovaEvent.SendEvent(CityEvents.PlayerInCar);
            Withdraw();
            PlayerManager.Controller.Alive()?.PlayerGetOnVehicleComp.InstantGetOnVehicle(vehicle, CarDoor.DoorPosition.FL);
        }
        finally
        {
            isAsking = false;
        }

        static IVector3 Of(Vector3 color) => new() { X = (int)color.X, Y = (int)color.Y, Z = (int)color.Z };
    }
}
