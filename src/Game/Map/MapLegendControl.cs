using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// All that maps show, by kind and number. What is taken away goes at the end of the frame, when nobody walks the lists.
[StandIn("the team, wanted players, houses on sale, angry characters")]
public sealed class MapLegendControl
{
    /// How often it looks who is around, in seconds.
    const float AskInterval = 1;

    readonly Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> _allLegendDicts = [];
    readonly Dictionary<MapLegendType, Queue<MapLegendBase>> _legendPool = [];
    readonly Dictionary<ulong, CustomStaticLegendInfo> _customStaticLegendDic = [];
    readonly HashSet<MapLegendBase> _removeLegends = [];
    readonly HashSet<ulong> _tempSet = [];
    float _curCheckTime = AskInterval;
    bool _enterScene;
    bool _frameUpdate;
    bool _hudFrameUpdate;

    public MapLegendControl()
    {
        foreach (var type in Enum.GetValues<MapLegendType>())
            (_allLegendDicts[type], _legendPool[type]) = ([], new());
    }

    public Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> AllLegendDicts => _allLegendDicts;

    public HashSet<MapLegendBase> HudLegendDict { get; } = [];

    public void Register()
    {
        EventManager.Subscribe(EventId.PlayerSpawned, LoadPlayerLegend);
        EventManager.Subscribe(EventId.PlayerDespawn, ClearPlayerLegend);
    }

    public void Unregister()
    {
        EventManager.Unsubscribe(EventId.PlayerSpawned, LoadPlayerLegend);
        EventManager.Unsubscribe(EventId.PlayerDespawn, ClearPlayerLegend);
    }

    public void ReloadLegends()
    {
        LoadStaticLegends();
        _enterScene = true;
        Sort();
    }

    public void Update(float deltaTime)
    {
        if (_enterScene && (_curCheckTime -= deltaTime) <= 0)
            UpdatePedLegends();
        foreach (var legends in _allLegendDicts.Values)
            for (var i = 0; i < legends.Count; i++)
                if (legends.GetAt(i).Value is { bindEntity: true } legend)
                    legend.RefreshEntityWorldPos();
    }

    public void OnLateUpdate()
    {
        CheckRemoveLegendList();
        if (_frameUpdate)
            EventManager.SendEvent(EventId.UpdateLegendsInfo);
        if (_hudFrameUpdate)
            EventManager.SendEvent(EventId.UpdateHudLegendsInfo);
        _frameUpdate = _hudFrameUpdate = false;
    }

    public void ClearData()
    {
        foreach (var type in _allLegendDicts.Keys)
            Clear(type);
        _enterScene = false;
    }

    public void LoadPlayerLegend()
    {
        ClearPlayerLegend();
        var legend = GetLegend<MapLegendBase>(MapLegendType.Player);
        (legend.id, legend.bindEntity) = (DataManager.PlayerEntityId, true);
        legend.RefreshEntityWorldPos();
        legend.LoadIconCfg(ConfigLoader.UICfg!.playerLegendIconId);
        Add(legend);
    }

    public void ClearPlayerLegend() => Clear(MapLegendType.Player);

    /// The minimap's share of what the server marks.
    public void UpdateServerLegends(PlayerTagProto netData)
    {
        _tempSet.Clear();
        foreach (var tag in netData.TagInfoList)
        {
            if (tag.MapType != MapType.MiniMap)
                continue;
            _tempSet.Add(tag.TagUnique);
            if (_allLegendDicts[MapLegendType.Server].TryGetValue(tag.TagUnique, out var known))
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

    /// A second one of the same number moves the first.
    public void AddMissionLegend(ulong id, int iconId, Vector3 position)
    {
        if (_allLegendDicts[MapLegendType.Mission].TryGetValue(id, out var known))
        {
            known.position = position;
            return;
        }
        var legend = GetLegend<MapLegendBase>(MapLegendType.Mission);
        (legend.id, legend.position) = (id, position);
        legend.LoadIconCfg(iconId);
        Add(legend);
    }

    public void AddMissionLegend(int iconId, Vector3 position) => AddMissionLegend((ulong)iconId, iconId, position);

    public void RemoveMissionLegend(ulong id)
    {
        if (_allLegendDicts[MapLegendType.Mission].TryGetValue(id, out var legend))
            RemoveLegend(legend);
    }

    public void ClearMissionLegend() => Clear(MapLegendType.Mission);

    /// Where the player left his vehicle.
    public void UpdateVehicleLegends(Vector3 position)
    {
        if (_allLegendDicts[MapLegendType.Vehicle].Count > 0)
            return;
        var legend = GetLegend<MapLegendBase>(MapLegendType.Vehicle);
        legend.position = position;
        legend.LoadIconCfg(ConfigLoader.UICfg!.vehicleLegendIconId);
        Add(legend);
    }

    public void ClearVehicleLegends() => Clear(MapLegendType.Vehicle);

    public void AddCustomStaticLegend(ulong netId, CustomStaticLegendInfo legendInfo)
    {
        _customStaticLegendDic[netId] = legendInfo;
        LoadCustomStaticLegends();
    }

    public void RemoveCustomStaticLegend(ulong netId)
    {
        if (_customStaticLegendDic.Remove(netId))
            LoadCustomStaticLegends();
    }

    public void ClearCustomStaticLegends()
    {
        _customStaticLegendDic.Clear();
        Clear(MapLegendType.CustomStatic);
    }

    public void RemoveLegend(MapLegendBase removeLegend)
    {
        if (_allLegendDicts[removeLegend.sourceType].GetValueOrDefault(removeLegend.id) == removeLegend)
            _removeLegends.Add(removeLegend);
    }

    void LoadStaticLegends()
    {
        Clear(MapLegendType.Static);
        foreach (var row in ConfigLoader.StaticLocationMap.Values)
        {
            if (row.sceneId != MapManager.SceneCfgId || row.icon == ConfigLoader.UICfg!.canPurchaseHouseLegendIconId)
                continue;
            var legend = GetLegend<MapLegendBase>(MapLegendType.Static);
            legend.SetStaticInfo(row);
            Add(legend);
        }
    }

    void LoadCustomStaticLegends()
    {
        Clear(MapLegendType.CustomStatic);
        foreach (var (netId, info) in _customStaticLegendDic)
        {
            var legend = GetLegend<MapLegendBase>(MapLegendType.CustomStatic);
            (legend.id, legend.position) = (netId, info.Position);
            legend.LoadIconCfg(info.IconId);
            Add(legend);
        }
    }

    /// All players around.
    void UpdatePedLegends()
    {
        _curCheckTime = AskInterval;
        _tempSet.Clear();
        foreach (var (id, player) in DataManager.Peds)
        {
            _tempSet.Add(id);
            if (_allLegendDicts[MapLegendType.Ped].ContainsKey(id))
                continue;
            var legend = GetLegend<MapPedLegend>(MapLegendType.Ped);
            legend.SetPedInfo(player);
            Add(legend);
        }
        RemoveOthers(MapLegendType.Ped);
    }

    void RemoveOthers(MapLegendType type)
    {
        var legends = _allLegendDicts[type];
        for (var i = 0; i < legends.Count; i++)
            if (!_tempSet.Contains(legends.GetAt(i).Key))
                RemoveLegend(legends.GetAt(i).Value);
    }

    void Clear(MapLegendType type)
    {
        foreach (var legend in _allLegendDicts[type].Values)
            RemoveLegend(legend);
    }

    void Add(MapLegendBase legend)
    {
        _allLegendDicts[legend.sourceType][legend.id] = legend;
        _frameUpdate = true;
        if (legend.IsHudLegend())
            _hudFrameUpdate |= HudLegendDict.Add(legend);
    }

    T GetLegend<T>(MapLegendType sourceType) where T : MapLegendBase, new()
    {
        var legend = _legendPool[sourceType].TryDequeue(out var used) ? (T)used : new T();
        legend.sourceType = sourceType;
        return legend;
    }

    /// A newer one of the same number stays.
    void CheckRemoveLegendList()
    {
        _frameUpdate |= _removeLegends.Count > 0;
        foreach (var legend in _removeLegends)
        {
            var legends = _allLegendDicts[legend.sourceType];
            if (legends.GetValueOrDefault(legend.id) == legend)
                legends.Remove(legend.id);
            _hudFrameUpdate |= HudLegendDict.Remove(legend);
            var pool = _legendPool[legend.sourceType];
            legend.Clear();
            pool.Enqueue(legend);
        }
        _removeLegends.Clear();
    }

    void Sort()
    {
        foreach (var (type, legends) in _allLegendDicts)
        {
            if (type == MapLegendType.Mission)
                continue;
            var sorted = legends.Values.OrderBy(static legend => legend.sortOrder).ToArray();
            legends.Clear();
            foreach (var legend in sorted)
                legends.Add(legend.id, legend);
        }
    }
}
