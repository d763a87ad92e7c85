using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// A lamp of a vehicle: its glass, and the light that it throws.
public sealed class VehicleLight : BaseBreakableVehiclePart
{
    public enum LightType { HeadLight, BrakeLight, ReverseLight, Indicator, ParkLight, HighBeamHeadLight, External }

    /// The palette's entries of the left lamps.
    internal const int FrontSlot = 3, RearSlot = 5;

    /// Metres and degrees of the two beams.
    const float LowRange = 50, LowAngle = 90, HighRange = 100, HighAngle = 45;

    /// A lamp that is off: pale glass by day, dark at night.
    const float OffByDay = 0.62f, OffAtNight = 0.16f;

    const float NightCheckSeconds = 10;

    public LightType lightType;

    /// The palette's entry of its glass; 0 for none.
    public int slot;

    public float defaultIntensity = 100;

    /// How fast it comes on.
    public float inertia = 1;

    /// Strength that a hit takes for each unit of its impulse.
    public float lightDamageMultiplier = 30;

    /// At or below it stays dark.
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

    /// After the server has set its strength.
    public void CheckStrength() => broken |= isBreakable && strength <= breakPoint;

    public override void OnRepair()
    {
        broken = false;
        strength = strengthAtStart;
    }

    /// A crash hits it.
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
        // It is the tail lamp as well.
        LightType.BrakeLight => !hasPartner && engine.engineRunning && vehicle.lowBeamHeadLightsOn ? defaultIntensity / 4 : 0,
        LightType.ReverseLight => engine.engineRunning && engine.direction == -1 ? defaultIntensity : 0,
        _ => 0,
    };

    /// The switch follows dusk and dawn; in between it is the driver's.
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
        // By day nobody sees it.
        beam.Strength = beamStrength * share * (0.08f + 0.92f * Graphics.Daylight.Darkness);
        (beam.Range, beam.Angle) = vehicle.highBeamHeadLightsOn ? (HighRange, HighAngle) : (LowRange, LowAngle);
    }
}
