namespace Veyra.Play.Driving;

/// <summary>
/// A pilot's instruments beside speed and altitude: heading, rate of climb, throttle, fuel, flaps, wheels and brake. The needles follow the
/// aircraft with a delay, as real ones do. What the aircraft doesn't have isn't shown.
/// </summary>
public sealed class AircrafSimpleHUD : UIWidget<AircrafSimpleHUDView>
{
    /// <summary>Rate of climb in metres per second at the end of the scale.</summary>
    const float FastestClimb = 10;

    /// <summary>Distance in pixels between the middle and the end of the scale for the rate of climb.</summary>
    const float HalfScale = 56;

    /// <summary>Speed at which the needles approach the aircraft's values, per second.</summary>
    const float FilterFactor = 5;

    AircraftHudArrowIndicator climb = null!;
    FlashImg gearFlash = null!;
    float heading, climbRate, engine, fuel;
    int shownHeading = -1, shownFlaps = -1;
    bool? gear;

    /// <summary>Shows the readings of an aircraft with this heading in degrees and this rate of climb in metres per second.</summary>
    public void Refresh(in AircraftReadings readings, float heading, float climbRate, float deltaTime)
    {
        var share = 1 - MathF.Exp(-FilterFactor * deltaTime);
        this.heading = Angles.Wrap(this.heading + Angles.Difference(this.heading, heading) * share);
        this.climbRate += (climbRate - this.climbRate) * share;
        engine += (readings.Throttle - engine) * share;
        fuel += ((readings.Fuel ?? 0) - fuel) * share;
        if ((int)MathF.Round(this.heading) % 360 is var degrees && degrees != shownHeading)
            View.headingLabel.text = $"{shownHeading = degrees:000}°";
        climb.SetValue(MathF.Round(this.climbRate, 1));
        View.engineProgressBar.SetValue(MathF.Round(engine, 2));
        View.fuelProgressBar.SetValue(MathF.Round(fuel, 2));
        View.fuelGroup.IsShown = readings.Fuel != null;
        View.brakeLabel.IsShown = readings.IsBraking;
        View.flapsLabel.IsShown = readings.FlapsAngle > 0;
        if (readings.FlapsAngle is > 0 and var angle && (int)angle != shownFlaps)
            View.flapsLabel.text = Phrase.Of("襟翼", shownFlaps = (int)angle);
        ShowGear(readings.IsGearDown);
        gearFlash.Update(deltaTime);
    }

    protected override Task OnCreate()
    {
        climb = new(View.climbArrowImage, FastestClimb, HalfScale);
        gearFlash = new(View.gearLabel);
        View.gearLabel.IsShown = false;
        return Task.CompletedTask;
    }

    /// <summary>Shows whether the wheels are folded out. The sign flashes when they move, but not when the pilot gets in.</summary>
    void ShowGear(bool? isDown)
    {
        if (gear == isDown)
            return;
        View.gearLabel.IsShown = isDown != null;
        View.gearLabel.text = isDown == true ? "#轮子放下" : "#轮子收起";
        if (gear != null)
            gearFlash.Flash();
        gear = isDown;
    }
}
