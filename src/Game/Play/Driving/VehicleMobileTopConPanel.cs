/*
 * Offers buttons to get off and to change the seat, and warns when fuel runs low. OnOpen creates
 * one widget per seat, in the order of the vehicle's seats, so the position in the list is also
 * the seat index. Choosing a seat hides the list and sends a request to the server. The fuel level
 * is read in every update, but the view changes only when the whole percentage does.
 */
using Veyra.Protocol;

namespace Veyra.Play.Driving;

/// <summary>Touch-screen controls above the driving buttons: leaving the vehicle and changing the seat.</summary>
public sealed class VehicleMobileTopConPanel : UIPanel<VehicleMobileTopConView>
{
    const float LowFuel = 0.3f;

    static readonly Color low = ColorEx.FromHex("#EAC26C99"), empty = ColorEx.FromHex("#F83E3ECC");

    readonly List<ChooseSeatWidget> seatWidgets = [];
    /// <summary>
    /// The last percentage shown. No real level is -1, so the first one always reaches the view.
    /// </summary>
    int percent = -1;

    protected override async Task OnOpen()
    {
        View.selectSeatGroup.IsShown = View.fuelQuantityGroup.IsShown = false;
        View.getOffButton.onClick = static () => InputManager.InputEvent.SendEvent(InputEventId.GetOffCar);
        View.changeSeatButton.onClick = OnChangeSeatButton;
        // Without a vehicle there are 0 seats, so the button stays hidden and no widgets are
        // created.
        var seats = DrivenVehicle.Taken?.seats.Length ?? 0;
        View.changeSeatButton.IsShown = seats > 1;
        MuiUtil.DisableAllPickingEvent(RootElement!, true);
        for (var i = 0; i < seats; i++)
        {
            if (await UIManager.CreateWidget<ChooseSeatWidget>() is not { RootElement: { } root } seat)
                return;
            seatWidgets.Add(seat);
            if (!HasView)
                return;
            seat.SetSeatIndex(i);
            seat.onChoose = OnChoose;
            View.seatSelectionGridView.AddElement(root);
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        // A vehicle without a tank is skipped, which also avoids dividing by 0. The cast cuts off
        // decimals: 14.9 of 50 units is 29.8 percent and shows as 29.
        if (DrivenVehicle.Find()?.VehicleStatusComp is { MaxFuel: > 0 } tank)
            SetFuelQuantity((int)(tank.CurrentFuel / tank.MaxFuel * 100));
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(seatWidgets);

    /// <summary>Shows or hides the list of seats, with their current state.</summary>
    void OnChangeSeatButton()
    {
        var isOpen = View.selectSeatGroup.IsShown;
        View.selectSeatGroup.IsShown = !isOpen;
        // The seats are checked only when the list opens, so it doesn't follow changes while it is
        // shown.
        if (!isOpen && DrivenVehicle.Find() is { } vehicle)
            for (var i = 0; i < seatWidgets.Count; i++)
                seatWidgets[i].ToggleOccupiedStyle(vehicle.seats[i].seatStatus != SeatStatus.Empty);
    }

    void OnChoose(int seatIndex)
    {
        View.selectSeatGroup.IsShown = false;
        NetCmd.SwitchVehicleSeat(new SwitchVehicleSeatReq { TargerSeatIndex = seatIndex, SelfEntity = DataManager.PlayerEntityId })
            .Forget();
    }

    void SetFuelQuantity(int percent)
    {
        if (this.percent == percent)
            return;
        this.percent = percent;
        View.quantityNumberLabel.text = $"{percent}%";
        // The warning appears at 30 percent and below. Less than 1 percent has been cut to 0 and
        // gets the colour for empty.
        View.fuelQuantityGroup.IsShown = percent <= LowFuel * 100;
        View.quantityNumberLabel.Style.Color = View.fuelQuantityVector.Style.BackgroundTint = percent == 0 ? empty : low;
    }
}
