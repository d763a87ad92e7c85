using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>
/// An exhaust pipe. Emits smoke at low speed, and a flame when the driver releases the throttle at high revs or uses the boost.
/// </summary>
public sealed class VehicleExhaust : Behaviour
{
    /// <summary>Speed in kilometres per hour from which no smoke is visible.</summary>
    const float SmokeUntil = 10;

    /// <summary>Throttle below which the driver counts as having released it.</summary>
    const float Lifted = 0.25f;

    /// <summary>Boost input from which there is a flame.</summary>
    const float Boosting = 0.75f;

    /// <summary>Lowest engine speed for a flame, in revolutions per minute.</summary>
    const float LowestRpm = 5000;

    /// <summary>Highest engine speed for a flame after releasing the throttle, in revolutions per minute.</summary>
    const float HighestRpm = 5500;

    public Particles? flame;
    public int flameEmitParticleNum = 1;

    Particles? smoke;
    Vehicle? vehicle;
    bool hasFlamed;

    protected override void Start()
    {
        vehicle = Object.GetInParents<Vehicle>();
        smoke = Get<Particles>();
        if (smoke != null)
            smoke.IsEmitting = false;
        if (flame != null)
            flame.IsEmitting = false;
    }

    protected override void Update()
    {
        if (vehicle.Alive() is not { VehicleEngineComp: { } engine } || smoke == null)
            return;
        var smokes = engine.engineRunning && vehicle!.speed < SmokeUntil;
        if (smoke.IsEmitting != smokes)
            smoke.IsEmitting = smokes;
        if (!engine.engineRunning)
            return;
        if (engine.throttleInput >= Lifted)
            hasFlamed = false;
        var backfires = engine.useExhaustFlame && engine.throttleInput <= Lifted && engine.engineRPM is >= LowestRpm and <= HighestRpm
            && !hasFlamed;
        if (!backfires && engine.boostInput < Boosting)
            return;
        if (!hasFlamed)
            AudioManager.PlayPopSound(vehicle!.vehicleConfigId, vehicle.Object);
        hasFlamed = true;
        flame?.Burst(flameEmitParticleNum);
    }
}
