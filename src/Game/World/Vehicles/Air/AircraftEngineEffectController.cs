using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Emits the exhaust of an aircraft's engine, in proportion to its power.</summary>
public sealed class AircraftEngineEffectController : Behaviour
{
    /// <summary>Particles per second at idle.</summary>
    public float minEmitParticles;

    /// <summary>Particles per second at full power.</summary>
    public float maxEmitParticles = 100;

    Particles? puffs;
    Vehicle? craft;

    protected override void Start()
    {
        craft = Object.GetInParents<Vehicle>();
        puffs = Get<Particles>();
        puffs?.IsEmitting = false;
    }

    protected override void Update()
    {
        if (puffs == null || craft.Alive() is not { VehicleEngineComp: { } engine })
            return;
        if (puffs.IsEmitting != engine.engineRunning)
            puffs.IsEmitting = engine.engineRunning;
        if (engine.engineRunning)
            puffs.Rate = float.Lerp(minEmitParticles, maxEmitParticles, Math.Clamp(engine.engineRPM / engine.maxEngineRPM, 0, 1));
    }
}
