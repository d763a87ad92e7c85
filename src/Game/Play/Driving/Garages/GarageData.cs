using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// One garage of his, with its spaces.
public sealed class GarageData(int propertyCfgId, int garageCfgId)
{
    /// The row of House.
    public int PropertyCfgId => propertyCfgId;

    /// The row of Garage.
    public int GarageCfgId => garageCfgId;

    /// By the row of GarageSpot, what stands there; null for an empty space.
    public SortedDictionary<int, PersonalVehicleInfo?> Spaces { get; } = [];

    public int VehicleCount => Spaces.Values.Count(static vehicle => vehicle != null);

    public bool HasBlankPoint() => GetBlankPointIndex() >= 0;

    /// -1 when it is full.
    public int GetBlankPointIndex()
    {
        foreach (var (index, vehicle) in Spaces)
            if (vehicle == null)
                return index;
        return -1;
    }
}
