namespace Veyra.Play.Driving;

/// What he has just got into.
public sealed class VehicleNameWidget : UIWidget<VehicleNameWidgetView>
{
    const string Motion = "ShowVehicleName";

    public void Show(string info)
    {
        View.vehicleNameLabelPro.value = info;
        InitMotionState(Motion);
        TryPlay(Motion);
    }
}
