using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Emits smoke or dirt behind a sliding tyre, depending on the ground.</summary>
sealed class TyreDust(Transform wheel)
{
    /// <summary>
    /// Seconds for which one call of <see cref="Throw"/> emits. Longer than the time between two calls, and short enough that a slide ends
    /// visibly, whatever has ended it.
    /// </summary>
    const float Lasting = 0.3f;

    Particles?[] puffs = [];

    static GroundMaterialFrictions[] Grounds => VehicleManager.VehicleGroundMaterials.frictions;

    /// <summary>Emits particles for a moment at the place where the tyre touches the ground. Called in each step of a slide.</summary>
    public void Throw(int ground, Vector3 place)
    {
        if (Grounds[ground].groundParticles is not { } template)
            return;
        if (puffs.Length == 0)
            puffs = new Particles?[Grounds.Length];
        var thrown = puffs[ground].Alive() ?? (puffs[ground] = template.Instantiate(wheel).Get<Particles>()!);
        thrown.Transform.Position = place + Vector3.UnitY * 0.05f;
        thrown.EmitFor(Lasting);
    }
}
