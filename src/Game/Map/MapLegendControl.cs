/*
 * Keeps the legends that maps and HUD draw, in one ordered list per type, keyed by number.
 * GetLegend hands out a new or used object, Add enters it, and RemoveLegend merely marks it.
 * OnLateUpdate then takes the marked ones out, returns them to their pools and sends at most one
 * event for the maps and one for the HUD. MapManager passes its frames on to Update and
 * OnLateUpdate, and calls Register at its start and Unregister at its end.
 */
using System.Diagnostics.CodeAnalysis;
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// All that maps show, by kind and number. What is taken away goes at the end of the frame, when nobody walks the lists.
public sealed partial class MapLegendControl
{
    readonly Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> _allLegendDicts = [];
    readonly Dictionary<MapLegendType, Queue<MapLegendBase>> _legendPool = [];
    readonly HashSet<MapLegendBase> _removeLegends = [];
    /// <summary>
    /// Numbers that RemoveOthers spares; to be filled before that call.
    /// </summary>
    readonly HashSet<ulong> _tempSet = [];
    bool _frameUpdate;
    bool _hudFrameUpdate;

    public MapLegendControl()
    {
        // With an entry for each type from the start, lookups by type need no check.
        foreach (var type in Enum.GetValues<MapLegendType>())
            (_allLegendDicts[type], _legendPool[type]) = ([], new());
    }

    public Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> AllLegendDicts => _allLegendDicts;

    public HashSet<MapLegendBase> HudLegendDict { get; } = [];

    public void Register()
    {
        EventManager.Subscribe(EventId.PlayerSpawned, LoadPlayerLegend);
        EventManager.Subscribe(EventId.PlayerDespawn, ClearPlayerLegend);
        EventManager.Subscribe(EventId.ConnectionSuccess, OnConnectionSucceed);
        EventManager.Subscribe<WorldWantedInfo>(EventId.UpdateWantedPlayerLegend, UpdateWantedPlayerLegend);
    }

    public void Unregister()
    {
        EventManager.Unsubscribe(EventId.PlayerSpawned, LoadPlayerLegend);
        EventManager.Unsubscribe(EventId.PlayerDespawn, ClearPlayerLegend);
        EventManager.Unsubscribe(EventId.ConnectionSuccess, OnConnectionSucceed);
        EventManager.Unsubscribe<WorldWantedInfo>(EventId.UpdateWantedPlayerLegend, UpdateWantedPlayerLegend);
    }

    public void ReloadLegends()
    {
        LoadStaticLegends();
        (_enterScene, _curCheckTime) = (true, AskInterval);
        Sort();
    }

    public void Update(float deltaTime)
    {
        // Fires once for each countdown: with 0.1 left, a frame of 0.2 leads to -0.1 and runs the
        // body, and from then on the test for more than zero holds it back until the time is set
        // anew.
        if (_enterScene && _curCheckTime > 0 && (_curCheckTime -= deltaTime) <= 0)
        {
            UpdateNpcLegends();
            RequestScenePlayerData().Forget();
        }
        foreach (var legends in _allLegendDicts.Values)
            for (var i = 0; i < legends.Count; i++)
                if (legends.GetAt(i).Value is { bindEntity: true } legend)
                    legend.RefreshEntityWorldPos();
    }

    public void OnLateUpdate()
    {
        // Removal comes first because it can raise both flags.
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

    public void RemoveLegend(MapLegendBase removeLegend)
    {
        // Only the object now listed under its number is marked. One that was replaced or is back
        // in its pool is passed over.
        if (_allLegendDicts[removeLegend.sourceType].GetValueOrDefault(removeLegend.id) == removeLegend)
            _removeLegends.Add(removeLegend);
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
        // Type, number and icon have to be set before Add, as they decide the list, the key and
        // the place in the HUD set. A legend with the same number is replaced.
        _allLegendDicts[legend.sourceType][legend.id] = legend;
        _frameUpdate = true;
        if (legend.IsHudLegend())
            _hudFrameUpdate |= HudLegendDict.Add(legend);
    }

    /// One that was to go at the end of the frame stays after all.
    bool TryKeep(MapLegendType type, ulong id, [NotNullWhen(true)] out MapLegendBase? legend)
    {
        if (_allLegendDicts[type].TryGetValue(id, out legend))
            _removeLegends.Remove(legend);
        return legend != null;
    }

    T GetLegend<T>(MapLegendType sourceType) where T : MapLegendBase, new()
    {
        var legend = _legendPool[sourceType].TryDequeue(out var used) ? (T)used : new T();
        // Clear left a used one with the type Static, so the type is set anew.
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
            // The pool is looked up before Clear, which sets sourceType to Static; afterwards the
            // legend would land in the pool of another type, where the cast in GetLegend could
            // fail.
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
            // ToArray copies the legends before the list is emptied. OrderBy is stable, so those
            // with equal sortOrder keep their order.
            var sorted = legends.Values.OrderBy(static legend => legend.sortOrder).ToArray();
            legends.Clear();
            foreach (var legend in sorted)
                legends.Add(legend.id, legend);
        }
    }
}
