using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Emits foam behind a boat's motor, in proportion to the speed.</summary>
public sealed class BoatEngineEffectController : Behaviour
{
    /// <summary>Speed in kilometres per hour from which there is foam.</summary>
    public float minSpeed = 1;

    /// <summary>Speed in kilometres per hour for the maximum amount.</summary>
    public float maxSpeed = 50;

    /// <summary>Particles per second at the lowest speed.</summary>
    public float minEmitParticles;

    /// <summary>Particles per second at the highest speed.</summary>
    public float maxEmitParticles = 100;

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
