using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>A lamp of a vehicle: the colour of its glass, and its beam.</summary>
public sealed class VehicleLight : BaseBreakableVehiclePart
{
    public enum LightType { HeadLight, BrakeLight, ReverseLight, Indicator, ParkLight, HighBeamHeadLight, External }

    /// <summary>Palette index of the left front lamp.</summary>
    internal const int FrontSlot = 3;

    /// <summary>Palette index of the left rear lamp.</summary>
    internal const int RearSlot = 5;

    /// <summary>Range of the low beam in metres.</summary>
    const float LowRange = 50;

    /// <summary>Angle of the low beam in degrees.</summary>
    const float LowAngle = 90;

    /// <summary>Range of the high beam in metres.</summary>
    const float HighRange = 100;

    /// <summary>Angle of the high beam in degrees.</summary>
    const float HighAngle = 45;

    /// <summary>Brightness of an unlit lamp by day.</summary>
    const float OffByDay = 0.62f;

    /// <summary>Brightness of an unlit lamp at night.</summary>
    const float OffAtNight = 0.16f;

    const float NightCheckSeconds = 10;

    public LightType lightType;

    /// <summary>Palette index of the lamp's glass; 0 for none.</summary>
    public int slot;

    public float defaultIntensity = 100;

    /// <summary>How quickly the lamp lights up and goes out. At 1, the rate is 20 per second.</summary>
    public float inertia = 1;

    /// <summary>Loss of strength per unit of a hit's impulse.</summary>
    public float lightDamageMultiplier = 30;

    /// <summary>Strength at or below which the lamp is broken.</summary>
    public int breakPoint = 35;

    Lamp? beam;
    float intensity, strengthAtStart, beamStrength;
    byte shown;
    double checksNightAt;
    bool isNight, hasPartner;

    public bool broken { get; private set; }

    protected override void Awake()
    {
        strengthAtStart = strength;
        beam = Get<Lamp>();
        if (beam == null)
            return;
        beamStrength = beam.Strength;
        beam.IsEnabled = false;
    }

    /// <summary>Updates the lamp after the server has set its strength.</summary>
    public void CheckStrength() => broken |= isBreakable && strength <= breakPoint;

    public override void OnRepair()
    {
        broken = false;
        strength = strengthAtStart;
    }

    /// <summary>Reduces the lamp's strength after a hit on the vehicle, and reports it to the server.</summary>
    public void OnCollision(float impulse)
    {
        if (broken || !Weaken(impulse * lightDamageMultiplier / Wear))
            return;
        CheckStrength();
        Report();
    }

    protected override void Start() =>
        hasPartner = Array.Exists(Object.GetInParents<VehicleMonoConfigHolder>()!.lights, static lamp => lamp.lightType ==
            LightType.ParkLight);

    protected override void Update()
    {
        if (OwnerVehicle.Alive() is not { VehicleEngineComp: { } engine } vehicle)
            return;
        var goal = broken ? 0 : Goal(vehicle, engine);
        intensity = goal < 0.05f ? 0 : intensity + (goal - intensity) * Math.Clamp(Time.Delta * inertia * 20, 0, 1);
        Show(vehicle);
    }

    float Goal(Vehicle vehicle, VehicleEngineComp engine) => lightType switch
    {
        LightType.HeadLight => engine.engineRunning && (IsLowBeamOn(vehicle) || vehicle.highBeamHeadLightsOn) ? defaultIntensity : 0,
        LightType.ParkLight => engine.engineRunning && IsLowBeamOn(vehicle) ? defaultIntensity : 0,
        LightType.HighBeamHeadLight => vehicle.highBeamHeadLightsOn ? defaultIntensity : 0,
        LightType.BrakeLight when engine.brakeInput >= 0.1f => defaultIntensity,
        // Brake lights also serve as tail lights if the vehicle has no separate ones.
        LightType.BrakeLight => !hasPartner && engine.engineRunning && vehicle.lowBeamHeadLightsOn ? defaultIntensity / 4 : 0,
        LightType.ReverseLight => engine.engineRunning && engine.direction == -1 ? defaultIntensity : 0,
        _ => 0,
    };

    /// <summary>
    /// Returns true if the low beam is on. It is switched automatically at dusk and dawn; the driver can change it in between.
    /// </summary>
    bool IsLowBeamOn(Vehicle vehicle)
    {
        if (Time.Now >= checksNightAt)
        {
            var clock = DayTimeManager.GetClockTime();
            var now = clock.hours * 60 + clock.minutes;
            var night = now is < 6 * 60 or > 16 * 60 + 30;
            if (night != isNight || checksNightAt == 0)
                vehicle.lowBeamHeadLightsOn = night;
            isNight = night;
            checksNightAt = Time.Now + NightCheckSeconds;
        }
        return vehicle.lowBeamHeadLightsOn;
    }

    void Show(Vehicle vehicle)
    {
        var share = intensity / Math.Max(defaultIntensity, 1);
        var off = float.Lerp(OffByDay, OffAtNight, Graphics.Daylight.Darkness);
        var brightness = (byte)(255 * (broken || vehicle.VehicleStatusComp.IsDead ? OffAtNight : float.Lerp(off, 1, MathF.Sqrt(share))));
        if (slot > 0 && brightness != shown)
            vehicle.VehicleAppearanceComp.ShowLamp(slot, new Color32(brightness, brightness, brightness));
        shown = brightness;
        if (beam == null)
            return;
        beam.IsEnabled = share > 0;
        // The beam is hardly visible by day.
        beam.Strength = beamStrength * share * (0.08f + 0.92f * Graphics.Daylight.Darkness);
        (beam.Range, beam.Angle) = vehicle.highBeamHeadLightsOn ? (HighRange, HighAngle) : (LowRange, LowAngle);
    }
}
