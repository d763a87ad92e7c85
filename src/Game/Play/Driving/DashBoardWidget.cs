namespace Veyra.Play.Driving;

/// Speed, gear, and an arc of revs whose last quarter is red.
public sealed class DashBoardWidget : UIWidget<DashBoardWidgetView>
{
    const float Threshold = 0.75f;

    int speed = -1, gear = -1;
    int? altitude;

    /// Kilometres an hour, the gear or 0 for reverse, and the share of the highest revs. What flies has metres above the sea in place of
    /// gears.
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
