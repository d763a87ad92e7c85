using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Emits smoke or dirt behind a sliding tyre, depending on the ground.</summary>
sealed class TyreDust(Transform wheel)
{
    Particles?[] puffs = [];

    static GroundMaterialFrictions[] Grounds => VehicleManager.VehicleGroundMaterials.frictions;

    /// <summary>Emits particles at the place where the tyre touches the ground. Null stops them.</summary>
    public void Throw(int ground, Vector3? place)
    {
        for (var i = 0; i < puffs.Length; i++)
            if (puffs[i].Alive() is { IsEmitting: true } old && (place == null || i != ground))
                old.IsEmitting = false;
        if (place is not { } foot || Grounds[ground].groundParticles is not { } template)
            return;
        if (puffs.Length == 0)
            puffs = new Particles?[Grounds.Length];
        var thrown = puffs[ground].Alive() ?? (puffs[ground] = template.Instantiate(wheel).Get<Particles>()!);
        thrown.Transform.Position = foot + Vector3.UnitY * 0.05f;
        thrown.IsEmitting = true;
    }
}
