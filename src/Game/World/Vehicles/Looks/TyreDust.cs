using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Smoke or dirt that a sliding tyre throws, as the ground has it. Each kind is made when it is thrown for the first time.</summary>
sealed class TyreDust(Transform wheel)
{
    Particles?[] puffs = [];

    static GroundMaterialFrictions[] Grounds => VehicleManager.VehicleGroundMaterials.frictions;

    /// <summary>Where the tyre touches this ground; null while it throws nothing.</summary>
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
