using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// The wake: foam behind a motor, the more the faster the boat is.
public sealed class BoatEngineEffectController : Behaviour
{
    /// Kilometres an hour between which it grows.
    public float minSpeed = 1, maxSpeed = 50;

    /// Puffs a second.
    public float minEmitParticles, maxEmitParticles = 100;

    BoatEngine? engine;
    Particles? foam;
    Vehicle? boat;

    protected override void Start()
    {
        engine = Object.GetInParents<BoatEngine>();
        boat = Object.GetInParents<Vehicle>();
        foam = Get<Particles>();
        if (foam != null)
            foam.IsEmitting = false;
    }

    protected override void Update()
    {
        if (foam == null || boat.Alive() is not { } vehicle || engine == null)
            return;
        var emits = vehicle.VehicleEngineComp is { engineRunning: true } && vehicle.speed > minSpeed;
        if (foam.IsEmitting != emits)
            foam.IsEmitting = emits;
        if (emits)
            foam.Rate = float.Lerp(minEmitParticles, maxEmitParticles, Math.Clamp(vehicle.speed / maxSpeed, 0, 1));
    }
}
