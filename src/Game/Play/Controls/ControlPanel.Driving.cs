using Veyra.Config;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel that swaps the controls of the player on foot for those of the vehicle.</summary>
public sealed partial class ControlPanel
{
    VehicleControlWidget? vehicleControlWidget;
    VehicleNameWidget? vehicleNameWidget;

    /// <summary>Seat that the controls are shown for: 0 for the driver, 1 for a passenger, <see cref="OnRoof"/>, or -1 on foot.</summary>
    int seat = -1;

    /// <summary>Value of <see cref="seat"/> for a player who stands on the vehicle's roof.</summary>
    const int OnRoof = 100;

    async Task MakeVehicleControls()
    {
        vehicleNameWidget = await UIManager.CreateWidget<VehicleNameWidget>();
        if (vehicleNameWidget?.RootElement is { } name)
            View.vehicleNameGroup.Add(name);
        if (Define.platformType != EPlatformType.Mobile)
            return;
        vehicleControlWidget = await UIManager.CreateWidget<VehicleControlWidget>();
        if (vehicleControlWidget?.RootElement is not { } buttons)
            return;
        vehicleControlWidget.Hide();
        buttons.AddClass("screen");
        View.controlCanvas.Add(buttons);
    }

    /// <summary>
    /// Updates the controls if the player has changed seats. Reads the player's state, since events could arrive in the wrong order when
    /// the player gets out at once.
    /// </summary>
    void FollowSeat()
    {
        var now = Player?.FsmComp.CurrentState switch
        {
            DrivingCarState => 0,
            PassengerCarState => 1,
            SurfCarState => OnRoof,
            _ => -1,
        };
        if (now != seat && View != null)
            Take(now);
    }

    void Take(int now)
    {
        seat = now;
        UIManager.Close(PanelEnum.HandheldWheel).Forget();
        (seat < 0 ? UIManager.Show(PanelEnum.HeldItem) : UIManager.Hide(PanelEnum.HeldItem)).Forget();
        DeviceQualitySettings.ApplyPhysicsFrameRate(FrameRatePhysics.Low25);
        if (seat >= 0)
            DeviceQualitySettings.SetOnCarPhysicsFrameRate();
        Switch<VehicleHudPanel>(PanelEnum.VehicleHud, seat == 0);
        Switch<SurfVehiclePanel>(PanelEnum.SurfVehicle, seat == OnRoof);
        if (Define.platformType != EPlatformType.Mobile)
        {
            // Close the panel of the previous seat first: the driver and passengers have different buttons.
            UIManager.Close(PanelEnum.VehicleControl).Forget();
            Switch<VehicleControlPanel>(PanelEnum.VehicleControl, seat is >= 0 and < OnRoof);
        }
        else
        {
            Switch<VehicleMobileTopConPanel>(PanelEnum.VehicleMobileTopCon, seat is >= 0 and < OnRoof);
            // The server names the vehicle a moment later; until then, assume a car.
            var kind = DrivenVehicle.Taken?.VehicleConfig.vechicleType ?? ConfigEnum.VehicleType.Car;
            TouchLayouts.Close();
            if (seat >= 0 && TouchLayouts.Has(kind))
                TouchLayouts.Open(kind, isDriver: seat == 0).Forget();
            else if (seat >= 0)
                vehicleControlWidget?.Show(isRide: seat > 0, isOnRoof: seat == OnRoof);
            else
                vehicleControlWidget?.Hide();
        }
        if (seat == 0)
            ShowVehicleInfo();
    }

    /// <summary>Closes the vehicle's panels, when this panel closes.</summary>
    void LeaveVehicle()
    {
        if (seat >= 0)
            Take(-1);
    }

    static void Switch<T>(PanelEnum panel, bool isOpen) where T : UIPanel, new()
    {
        if (isOpen)
            UIManager.Open<T>().Forget();
        else
            UIManager.Close(panel).Forget();
    }

    /// <summary>Shows the vehicle's make, model and type.</summary>
    void ShowVehicleInfo()
    {
        if (DrivenVehicle.Taken?.VehicleConfig is not { } car)
            return;
        SetDisplay(true, View.vehicleNameGroup);
        vehicleNameWidget?.Show(Phrase.Of("车名", Part(ConfigLoader.VehicleBrandMap.GetValueOrDefault(car.brandType)?.name),
            Part(car.modelName), Part(ConfigLoader.VehicleCarTypeMap.GetValueOrDefault(car.vehicleCarTypeId)?.typeName)));

        static string Part(string? text) => text is ['#', .. var key] ? Phrase.Of(key) : text ?? "";
    }
}
