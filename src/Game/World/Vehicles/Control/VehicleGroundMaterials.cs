using Engine.Assets;

namespace Veyra.World.Vehicles;

/// <summary>The types of ground for tyres. The first is asphalt, which is also used for unlisted materials.</summary>
public sealed class VehicleGroundMaterials : DataAsset
{
    public GroundMaterialFrictions[] frictions = [new()];

    public int IndexOf(AudioMaterialType material)
    {
        for (var i = 1; i < frictions.Length; i++)
            if (Array.IndexOf(frictions[i].groundMaterials, material) >= 0)
                return i;
        return 0;
    }
}
