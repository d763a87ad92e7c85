namespace Veyra.Play.Driving;

/// <summary>Shows the name of the vehicle that the player has entered.</summary>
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
