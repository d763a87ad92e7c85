using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>One of the player's garages with its spaces.</summary>
public sealed class GarageData(int propertyCfgId, int garageCfgId)
{
    /// <summary>ID of the home in the table House.</summary>
    public int PropertyCfgId => propertyCfgId;

    /// <summary>ID of the garage in the table Garage.</summary>
    public int GarageCfgId => garageCfgId;

    /// <summary>Vehicles by the ID of their space in the table GarageSpot. Empty spaces are null.</summary>
    public SortedDictionary<int, PersonalVehicleInfo?> Spaces { get; } = [];

    public int VehicleCount => Spaces.Values.Count(static vehicle => vehicle != null);

    public int FreeCount => Spaces.Count - VehicleCount;

    /// <summary>Returns the words that follow the number of free spaces, such as "of 4 spaces free".</summary>
    internal static string FreeOf(int spaces) => Phrase.Of("个空位，共{0}个", spaces);

    public bool HasBlankPoint() => GetBlankPointIndex() >= 0;

    /// <summary>Returns the ID of a free space, or -1 if the garage is full.</summary>
    public int GetBlankPointIndex()
    {
        foreach (var (index, vehicle) in Spaces)
            if (vehicle == null)
                return index;
        return -1;
    }
}
