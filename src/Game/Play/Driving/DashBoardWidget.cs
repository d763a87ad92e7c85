namespace Veyra.Play.Driving;

/// <summary>Shows the speed, the gear, and the engine speed as an arc whose last quarter is red.</summary>
public sealed class DashBoardWidget : UIWidget<DashBoardWidgetView>
{
    const float Threshold = 0.75f;

    int speed = -1, gear = -1;
    int? altitude;

    /// <summary>
    /// Updates the instruments: the speed in km/h, the gear (0 for reverse) and the engine speed relative to its maximum. Aircraft show
    /// their altitude in metres instead of the gear.
    /// </summary>
    public void Refresh(int speed, int gear, float value, int? altitude)
    {
        if (this.speed != speed)
            View.speedLabelPro.value = $"{this.speed = speed}";
        if (altitude != null && this.altitude != altitude)
            View.gearLabel.text = $"{this.altitude = altitude} m";
        else if (altitude == null && this.gear != gear)
            View.gearLabel.text = (this.gear = gear) == 0 ? "R" : $"{gear}";
        View.rpmBarArcProgress.value = value / Threshold;
        View.rpmBarSurpassArcProgress.value = (value - Threshold) / (1 - Threshold);
    }
}
