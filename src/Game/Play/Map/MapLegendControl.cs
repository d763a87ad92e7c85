/*
 * Keeps the marks of all types from creation to reuse. GetLegend takes a mark from the pool, Add
 * files it under its type and id, RemoveLegend queues it, and CheckRemoveLegendList takes it out
 * and returns it to the pool. Register connects the events, ReloadLegends fills in the places and
 * starts the regular requests, and Update runs these and moves marks with their entities.
 * OnLateUpdate then carries out the removals and reports the frame's changes.
 */
using System.Diagnostics.CodeAnalysis;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>
/// Holds all marks on the maps, by type and id. Marks are removed at the end of the frame, so that the lists can be iterated.
/// </summary>
public sealed partial class MapLegendControl : EventListener
{
    /// <summary>
    /// The order matters: Sort sets it, and loops reach marks by index. The constructor adds each
    /// type, so indexing by type needs no check.
    /// </summary>
    readonly Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> allLegendDicts = [];
    readonly Dictionary<MapLegendType, Queue<MapLegendBase>> legendPool = [];
    readonly HashSet<MapLegendBase> removeLegends = [];
    /// <summary>
    /// Ids found by the update that is running. Several updates share it, so each must clear it
    /// first and call RemoveOthers without awaiting in between.
    /// </summary>
    readonly HashSet<ulong> tempSet = [];
    bool frameUpdate;
    bool hudFrameUpdate;

    /// <summary>Mark in the world for the destination that the player has chosen. The maps have a widget of their own for it.</summary>
    readonly MapLegendBase goal = new() { sourceType = MapLegendType.Custom };

    public MapLegendControl()
    {
        foreach (var type in Enum.GetValues<MapLegendType>())
        {
            allLegendDicts[type] = [];
            legendPool[type] = new();
        }
    }

    public Dictionary<MapLegendType, OrderedDictionary<ulong, MapLegendBase>> AllLegendDicts => allLegendDicts;

    /// <summary>
    /// Marks shown in the world. The goal is only in here, not in allLegendDicts, so ClearData
    /// doesn't touch it.
    /// </summary>
    public HashSet<MapLegendBase> HudLegendDict { get; } = [];

    public void Register()
    {
        Listen(PlayerEvents.PlayerSpawned, LoadPlayerLegend);
        Listen(PlayerEvents.PlayerDespawn, ClearPlayerLegend);
        Listen(ConnectionEvents.ConnectionSuccess, OnConnectionSucceed);
        Listen(MapEvents.UpdateWantedPlayerLegend, UpdateWantedPlayerLegend);
        Listen(MapEvents.UpdateCustomNavPath, ShowGoal);
        Listen(HomeEvents.HomesChanged, LoadStaticLegends);
    }

    public void ReloadLegends()
    {
        LoadStaticLegends();
        enterScene = true;
        curCheckTime = AskInterval;
        Sort();
    }

    public void Update(float deltaTime)
    {
        if (enterScene && curCheckTime > 0 && (curCheckTime -= deltaTime) <= 0)
        {
            // Shares the countdown with the request, so these marks also wait while an answer is
            // outstanding.
            UpdateNpcLegends();
            RequestScenePlayerData().Forget();
        }
        foreach (var legends in allLegendDicts.Values)
            for (var i = 0; i < legends.Count; i++)
                if (legends.GetAt(i).Value is { bindEntity: true } legend)
                    legend.RefreshEntityWorldPos();
    }

    public void OnLateUpdate()
    {
        // Must come first, because removals set both flags too.
        CheckRemoveLegendList();
        if (frameUpdate)
            EventManager.SendEvent(MapEvents.UpdateLegendsInfo);
        if (hudFrameUpdate)
            EventManager.SendEvent(MapEvents.UpdateHudLegendsInfo);
        frameUpdate = hudFrameUpdate = false;
    }

    public void ClearData()
    {
        foreach (var type in allLegendDicts.Keys)
            Clear(type);
        enterScene = false;
    }

    /// <summary>Updates all maps, because the player has begun or ended a job.</summary>
    public void Refresh() => frameUpdate = true;

    /// <summary>
    /// Ignores a mark that is no longer the one filed under its id, such as one that has been
    /// replaced.
    /// </summary>
    public void RemoveLegend(MapLegendBase removeLegend)
    {
        if (allLegendDicts[removeLegend.sourceType].GetValueOrDefault(removeLegend.id) == removeLegend)
            removeLegends.Add(removeLegend);
    }

    /// <summary>
    /// Expects tempSet to hold the ids to keep.
    /// </summary>
    void RemoveOthers(MapLegendType type)
    {
        var legends = allLegendDicts[type];
        for (var i = 0; i < legends.Count; i++)
            if (!tempSet.Contains(legends.GetAt(i).Key))
                RemoveLegend(legends.GetAt(i).Value);
    }

    void Clear(MapLegendType type)
    {
        foreach (var legend in allLegendDicts[type].Values)
            RemoveLegend(legend);
    }

    void ShowGoal()
    {
        const int pin = 10060;
        const float overHeads = 2.5f;
        goal.LoadIconCfg(pin);
        goal.position = MapManager.CustomNavTargetPos + Vector3.UnitY * overHeads;
        // Add and Remove return true only if the set changes, so moving a goal that is already
        // shown sends no event. Unlike ||, |= runs the call even if the flag is already set; the
        // same holds in Add and CheckRemoveLegendList.
        hudFrameUpdate |= MapManager.HasCustomDestination ? HudLegendDict.Add(goal) : HudLegendDict.Remove(goal);
    }

    /// <summary>
    /// The id, type and icon must be set before, as they decide where the mark is filed and whether
    /// it is shown in the world.
    /// </summary>
    void Add(MapLegendBase legend)
    {
        allLegendDicts[legend.sourceType][legend.id] = legend;
        frameUpdate = true;
        if (legend.IsHudLegend())
            hudFrameUpdate |= HudLegendDict.Add(legend);
    }

    /// <summary>Finds a mark, and keeps it if it would be removed at the end of the frame.</summary>
    bool TryKeep(MapLegendType type, ulong id, [NotNullWhen(true)] out MapLegendBase? legend)
    {
        if (allLegendDicts[type].TryGetValue(id, out legend))
            removeLegends.Remove(legend);
        return legend != null;
    }

    T GetLegend<T>(MapLegendType sourceType) where T : MapLegendBase, new()
    {
        // The cast holds because each type has its own pool and is requested with one class only.
        // A new use of a type must keep to that class.
        var legend = legendPool[sourceType].TryDequeue(out var used) ? (T)used : new T();
        legend.sourceType = sourceType;
        return legend;
    }

    /// <summary>Removes the marks. If a new one with the same id was added in the meantime, it stays.</summary>
    void CheckRemoveLegendList()
    {
        frameUpdate |= removeLegends.Count > 0;
        foreach (var legend in removeLegends)
        {
            var legends = allLegendDicts[legend.sourceType];
            if (legends.GetValueOrDefault(legend.id) == legend)
                legends.Remove(legend.id);
            hudFrameUpdate |= HudLegendDict.Remove(legend);
            // Looked up before Clear, which resets sourceType to Static and would lead to the
            // wrong pool.
            var pool = legendPool[legend.sourceType];
            legend.Clear();
            pool.Enqueue(legend);
        }
        removeLegends.Clear();
    }

    void Sort()
    {
        foreach (var (type, legends) in allLegendDicts)
        {
            // Missions stay in the order in which they were added.
            if (type == MapLegendType.Mission)
                continue;
            // OrderBy keeps marks with equal sortOrder in their present order. It is lazy, so
            // ToArray must run before the dictionary is emptied.
            var sorted = legends.Values.OrderBy(static legend => legend.sortOrder).ToArray();
            legends.Clear();
            foreach (var legend in sorted)
                legends.Add(legend.id, legend);
        }
    }
}
