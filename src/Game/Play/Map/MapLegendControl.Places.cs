/*
 * Fills and updates the marks that come from config tables, server tags, missions, the parked
 * vehicle and customStaticLegendDic. Methods that may get a known id ask TryKeep first and change
 * that mark in place, while the two load methods queue the old marks for removal and build new
 * ones. Both can happen within one frame, because Clear only queues and Add puts the new mark
 * under its id before the old one is taken out.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Marks of places and objects.</summary>
public sealed partial class MapLegendControl
{
    /// <summary>Id of the city in the table SceneInfo.</summary>
    const int City = 1;

    /// <summary>Id of the icon for matches in the table MapIcon.</summary>
    const int PlayIcon = 19;

    /// <summary>
    /// Source for LoadCustomStaticLegends, by net id. The marks themselves are rebuilt from it
    /// after each change.
    /// </summary>
    readonly Dictionary<ulong, CustomStaticLegendInfo> customStaticLegendDic = [];

    /// <summary>Updates the marks that the server sends for the minimap.</summary>
    public void UpdateServerLegends(PlayerTagProto netData)
    {
        tempSet.Clear();
        foreach (var tag in netData.TagInfoList)
        {
            // Skipped before its id gets into tempSet, so a tag that has changed to another map
            // type loses its mark in RemoveOthers.
            if (tag.MapType != MapType.MiniMap)
                continue;
            tempSet.Add(tag.TagUnique);
            if (TryKeep(MapLegendType.Server, tag.TagUnique, out var known))
            {
                ((MapServerLegend)known).RefreshServerInfo(tag);
                continue;
            }
            var legend = GetLegend<MapServerLegend>(MapLegendType.Server);
            legend.RefreshServerInfo(tag);
            Add(legend);
        }
        RemoveOthers(MapLegendType.Server);
    }

    /// <summary>Adds a mark for a mission, or moves the one with the same id.</summary>
    public void AddMissionLegend(ulong id, int iconId, Vector3 position, string name = "", string closedReason = "")
    {
        // For a known id only the position and the reason change; the icon and name given now are
        // ignored.
        if (TryKeep(MapLegendType.Mission, id, out var known))
        {
            known.position = position;
            known.closedReason = closedReason;
            return;
        }
        var legend = GetLegend<MapLegendBase>(MapLegendType.Mission);
        legend.id = id;
        legend.position = position;
        legend.name = name;
        legend.closedReason = closedReason;
        legend.LoadIconCfg(iconId);
        Add(legend);
    }

    /// <summary>
    /// Uses the icon's id as the mark's id, so a second call with the same icon moves the first
    /// mark instead of adding another.
    /// </summary>
    public void AddMissionLegend(int iconId, Vector3 position) => AddMissionLegend((ulong)iconId, iconId, position);

    /// <summary>
    /// The mark goes at the end of the frame. If AddMissionLegend gets the same id before that,
    /// TryKeep takes it off the queue and it stays.
    /// </summary>
    public void RemoveMissionLegend(ulong id)
    {
        if (allLegendDicts[MapLegendType.Mission].TryGetValue(id, out var legend))
            RemoveLegend(legend);
    }

    public void ClearMissionLegend() => Clear(MapLegendType.Mission);

    /// <summary>Sets the mark of the player's parked vehicle.</summary>
    public void UpdateVehicleLegends(Vector3 position)
    {
        if (TryKeep(MapLegendType.Vehicle, 0, out var known))
        {
            known.position = position;
            return;
        }
        // The id stays 0, which both new and pooled marks have, and which TryKeep looks for above.
        // So there is one vehicle mark at most.
        var legend = GetLegend<MapLegendBase>(MapLegendType.Vehicle);
        legend.position = position;
        legend.LoadIconCfg(ConfigLoader.UICfg!.vehicleLegendIconId);
        Add(legend);
    }

    public void ClearVehicleLegends() => Clear(MapLegendType.Vehicle);

    public void AddCustomStaticLegend(ulong netId, CustomStaticLegendInfo legendInfo)
    {
        customStaticLegendDic[netId] = legendInfo;
        LoadCustomStaticLegends();
    }

    public void RemoveCustomStaticLegend(ulong netId)
    {
        if (customStaticLegendDic.Remove(netId))
            LoadCustomStaticLegends();
    }

    public void ClearCustomStaticLegends()
    {
        // Without this, the next AddCustomStaticLegend would bring the old marks back.
        customStaticLegendDic.Clear();
        Clear(MapLegendType.CustomStatic);
    }

    /// <summary>
    /// Runs on ReloadLegends and whenever the homes change, since buying a house changes its icon.
    /// </summary>
    void LoadStaticLegends()
    {
        Clear(MapLegendType.Static);
        Clear(MapLegendType.House);
        Clear(MapLegendType.Play);
        foreach (var row in ConfigLoader.StaticLocationMap.Values)
        {
            if (row.sceneId != MapManager.SceneCfgId)
                continue;
            var legend = GetLegend<MapLegendBase>(row.icon == ConfigLoader.UICfg!.canPurchaseHouseLegendIconId ? MapLegendType.House
                : MapLegendType.Static);
            legend.SetStaticInfo(row);
            // SetStaticInfo has already set an icon, so LoadIconCfg would do nothing here;
            // SetIconCfg replaces it. This comes before Add, which reads the icon.
            if (legend.sourceType == MapLegendType.House && StoreManager.IsInstanced && StoreManager.House.Op.IsOwnHouse(row.id))
                legend.SetIconCfg(ConfigLoader.UICfg!.ownHouseLegendIconId);
            Add(legend);
        }
        if (MapManager.SceneCfgId != City)
            return;
        foreach (var row in ConfigLoader.DungeonEntranceMap.Values)
        {
            var legend = GetLegend<MapLegendBase>(MapLegendType.Play);
            (legend.id, legend.name, legend.position) = ((ulong)row.id, row.gameTitle, row.position);
            legend.LoadIconCfg(PlayIcon);
            Add(legend);
        }
    }

    void LoadCustomStaticLegends()
    {
        Clear(MapLegendType.CustomStatic);
        foreach (var (netId, info) in customStaticLegendDic)
        {
            var legend = GetLegend<MapLegendBase>(MapLegendType.CustomStatic);
            legend.id = netId;
            legend.position = info.Position;
            legend.LoadIconCfg(info.IconId);
            Add(legend);
        }
    }
}
