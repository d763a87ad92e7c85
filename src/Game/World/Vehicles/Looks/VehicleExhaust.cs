using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// An exhaust pipe: smoke while the vehicle is slow, a flame when the driver lifts his foot at high revs, or boosts.
public sealed class VehicleExhaust : Behaviour
{
    /// Kilometres an hour from which on its smoke is blown away.
    const float SmokeUntil = 10;

    const float Lifted = 0.25f, Boosting = 0.75f, LowestRpm = 5000, HighestRpm = 5500;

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
