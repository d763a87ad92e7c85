using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>What an aircraft's engine blows behind it, the more the harder it works.</summary>
public sealed class AircraftEngineEffectController : Behaviour
{
    /// <summary>Puffs a second at idle and at full power.</summary>
    public float minEmitParticles, maxEmitParticles = 100;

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
