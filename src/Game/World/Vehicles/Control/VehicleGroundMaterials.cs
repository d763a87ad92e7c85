using Engine.Assets;

namespace Veyra.World.Vehicles;

public sealed class VehicleGroundMaterials : DataAsset
{
    public GroundMaterialFrictions[] frictions = [];
}
