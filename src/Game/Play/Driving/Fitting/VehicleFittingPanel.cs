using Veyra.Config;
using Veyra.Play.Driving.Garages;
using Vehicle = Veyra.World.Vehicles.Vehicle;
using VehicleAppendixType = Veyra.Config.ConfigEnum.VehicleAppendixType;

namespace Veyra.Play.Driving.Fitting;

/// <summary>
/// Lets the player change the parts of a vehicle. The selected part is shown on the vehicle, together with its effect, before the player
/// pays.
/// </summary>
public sealed class VehicleFittingPanel : UIPanel<VehicleFittingView>
{
    /// <summary>Speed in km/h below which the vehicle counts as stationary.</summary>
    const float Stands = 5;

    /// <summary>
    /// Angle of the camera in degrees for parts at the front. It is measured from the vehicle's nose; to the left is the street, where
    /// nothing blocks the view.
    /// </summary>
    const float Ahead = -38;

    /// <summary>Angle of the camera in degrees for parts at the rear.</summary>
    const float Behind = -145;

    /// <summary>Angle of the camera in degrees for parts at the side.</summary>
    const float Beside = -70;

    readonly List<FittedPartWidget> parts = [];
    readonly List<CarAttributeWidget> bars = [];
    VehicleAppendix[] choice = [];
    Vehicle? vehicle;
    VehicleAppendix? chosen;

    VehicleAppendixComp? Fitted => vehicle.Alive()?.GetComp<VehicleAppendixComp>();

    static FittingMode View3D => (FittingMode)CameraManager.GetCameraMode(CameraMode.VehicleInAppendix)!;

    /// <summary>Stops the vehicle and opens the panel.</summary>
    internal static async Task Begin(Vehicle vehicle)
    {
        vehicle.VehicleEngineComp.DriverDontControlAnymore(0);
        while (IsDrivenByPlayer(vehicle) && vehicle.speed > Stands)
            await Frame.Next();
        if (!IsDrivenByPlayer(vehicle) || await UIManager.Open<VehicleFittingPanel>() is not { } panel)
            vehicle.Alive()?.VehicleEngineComp.DriverContinueControl(0);
        else
            await panel.Show(vehicle);
    }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        // The mission's goal is hidden, because it would cover the name of the vehicle.
        UIManager.RootView.SetClass("titled", true);
        View.closeButton.onClick = Leave;
        View.fitButton.onClick = () => Fit().Forget();
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        return Task.WhenAll(UIManager.PreloadWidget<FittedPartWidget>(), UIManager.PreloadWidget<CarAttributeWidget>());
    }

    /// <summary>Closes the panel if the player is no longer in the vehicle.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (vehicle is not null && !IsDrivenByPlayer(vehicle))
            Leave();
    }

    protected override void OnClose()
    {
        UIManager.RootView.SetClass("titled", false);
        if (Fitted is { } comp)
            comp.Tried = null;
        if (vehicle is { } left && IsDrivenByPlayer(left))
        {
            left.VehicleEngineComp.DriverContinueControl(0);
            CameraManager.SwitchCameraMode(CameraMode.Vehicle);
            CameraManager.SwitchTarget(left.Transform, true, false);
        }
        (vehicle, chosen) = (null, null);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(parts);
        MuiUtil.ClearWidgets(bars);
    }

    static bool IsDrivenByPlayer(Vehicle vehicle) => vehicle.Alive()?.Driver is PlayerController { FsmComp.CurrentState: DrivingCarState }
        && !vehicle.VehicleStatusComp.IsDead;

    static void Leave() => UIManager.Close(PanelEnum.VehicleFitting).Forget();

    async Task Show(Vehicle vehicle)
    {
        this.vehicle = vehicle;
        View3D.Side = Ahead;
        CameraManager.SwitchCameraMode(CameraMode.VehicleInAppendix);
        CameraManager.SwitchTarget(vehicle.Transform, false, false);
        var row = ConfigLoader.VehicleBaseMap[vehicle.vehicleConfigId];
        View.carNameLabelPro.value = row.Name;
        choice = [.. ConfigLoader.VehicleAppendixMap.Values.Where(part => VehicleAppendixComp.IsValid(part, row.id))
            .OrderBy(static part => part.appendixType)];
        foreach (var _ in choice)
            if (await UIManager.CreateWidget<FittedPartWidget>() is { RootElement: { } root } entry && HasView)
            {
                parts.Add(entry);
                View.partsScrollView.AddElement(root);
            }
        foreach (var _ in row.Figures)
            if (await UIManager.CreateWidget<CarAttributeWidget>() is { RootElement: { } root } bar && HasView)
            {
                bars.Add(bar);
                View.figuresGroup.Add(root);
            }
        Refresh();
    }

    internal void Choose(VehicleAppendix part)
    {
        chosen = part == chosen ? null : part;
        View3D.Side = chosen?.appendixType switch
        {
            VehicleAppendixType.TailWing => Behind,
            VehicleAppendixType.Tyre or VehicleAppendixType.Brake or VehicleAppendixType.Suspend => Beside,
            _ => Ahead,
        };
        Refresh();
    }

    void Refresh()
    {
        if (!HasView || Fitted is not { } comp)
            return;
        comp.Tried = chosen;
        comp.Refresh();
        var fitted = vehicle!.Data!.BaseInfo!.AppendixList;
        foreach (var (entry, part) in parts.Zip(choice))
            entry.Show(part, fitted.Contains(part.id), part == chosen, () => Choose(part));
        var isForSale = chosen != null && !fitted.Contains(chosen.id);
        View.fitButton.IsEnabled = isForSale;
        View.fitLabel.text = isForSale ? Phrase.Of("装上 ¥{0}", FittedPartWidget.PriceOf(chosen!)) : Phrase.Of("选一个配件");
        var (ability, i) = (comp.Ability, 0);
        float[] factors = [ability.Torque, ability.Speed, ability.Brake, ability.DownForce];
        foreach (var (name, value) in ConfigLoader.VehicleBaseMap[vehicle.vehicleConfigId].Figures)
            bars[i].SetInfo(Phrase.Of(name), Math.Min(value * factors[i++], 1));
    }

    async Task Fit()
    {
        if (chosen is not { } part || vehicle is not { } fitted || !await VehicleService.Fit(fitted, part))
            return;
        // Wait until the server's update has reached the vehicle, which takes some frames.
        for (var left = 60; left > 0 && fitted.Alive()?.Data?.BaseInfo?.AppendixList.Contains(part.id) == false; left--)
            await Frame.Next();
        Refresh();
    }
}
