using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// <summary>
/// Finds the homes on a plot and determines which belong to the player. The map refers to plots by the IDs of their locations.
/// </summary>
public sealed class StoreHouseOperation : StoreOperation<StoreHouseData>
{
    internal const int None = -1;

    const string ChosenHome = "MyHouse";

    public void UpdateFromNetData(ResidenceCompProto message)
    {
        data.OwnHouseIds.Clear();
        data.OwnHouseIds.AddRange(message.HouseList.Select(static house => house.HouseId));
        var chosen = Preferences.GetInt(ChosenHome, None);
        data.MyHouseId = data.OwnHouseIds.Contains(chosen) ? chosen : data.OwnHouseIds.Count > 0 ? data.OwnHouseIds[0] : None;
        EventManager.SendEvent(HomeEvents.HomesChanged);
    }

    public void ChooseMyHouse(int houseId)
    {
        data.MyHouseId = houseId;
        Preferences.SetInt(ChosenHome, houseId);
        EventManager.SendEvent(HomeEvents.HomesChanged);
    }

    public int GetPlotIdByHouseId(int houseId) =>
        ConfigLoader.HouseMap.TryGetValue(houseId, out var house) && ConfigLoader.PlotGroupMap.ContainsKey(house.plotId)
            ? house.plotId : None;

    public int GetPlotIdByMapId(int mapId) =>
        ConfigLoader.PlotGroupMap.Values.FirstOrDefault(plot => plot.mapLocation == mapId)?.id ?? None;

    public List<int> GetHouseIdsByPlotId(int plotId) =>
        [.. ConfigLoader.HouseMap.Values.Where(house => house.plotId == plotId).OrderBy(static house => house.sort)
            .Select(static house => house.id)];

    /// <summary>Returns whether the player owns any home on the plot.</summary>
    public bool IsOwnHouse(int mapId) =>
        GetPlotIdByMapId(mapId) is not None and var plot && data.OwnHouseIds.Exists(house => GetPlotIdByHouseId(house) == plot);

    public bool IsMyHouse(int mapId) => data.MyHouseId != None && GetPlotIdByMapId(mapId) is not None and var plot
        && GetPlotIdByHouseId(data.MyHouseId) == plot;

    /// <summary>Returns the location of the player's home, or null if there is none.</summary>
    public StaticLocation? GetMyHouseStaticLocation() =>
        ConfigLoader.PlotGroupMap.TryGetValue(GetPlotIdByHouseId(data.MyHouseId), out var plot)
            ? ConfigLoader.StaticLocationMap.GetValueOrDefault(plot.mapLocation) : null;
}
