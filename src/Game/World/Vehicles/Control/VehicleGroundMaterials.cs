using Engine.Assets;

namespace Veyra.World.Vehicles;

/// The grounds that tyres know. The first one is asphalt, and all that no other one names.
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
