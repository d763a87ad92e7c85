using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>Creates a ring for each mission that the player can begin, and removes it when he can't any more.</summary>
public sealed class MissionEntranceHandle
{
    /// <summary>Icon of the rings in the table MapIcon, unless a mission has one of its own.</summary>
    const int MapIcon = 17;

    readonly Dictionary<int, MissionEntranceTrigger?> rings = [];
    bool isFree = true;

    /// <summary>
    /// Creates or updates the ring of a mission. If <paramref name="mission"/> is 0, removes the ring that belongs to the mission with the
    /// id <c>chain</c>.
    /// </summary>
    public void Offer(int chain, int mission)
    {
        if (mission != 0 && rings.TryAdd(mission, null))
            Place(mission).Forget();
        else if (mission == 0)
            Remove(chain);
        else if (rings[mission].Alive() is { } ring)
            ring.RefreshInfo();
    }

    public void Clear()
    {
        foreach (var mission in rings.Keys.ToArray())
            Remove(mission);
    }

    /// <summary>Deactivates the rings while the player has a job or a mission. The map then shows them in grey.</summary>
    internal void Update()
    {
        if (isFree != WorldMissionManager.IsInWorldMission)
            return;
        isFree = !isFree;
        ShowAll();
        MapManager.LegendControl.Refresh();
    }

    internal void ShowAll()
    {
        foreach (var (mission, ring) in rings)
            if (ring.Alive() is { } there)
                Show(mission, there);
    }

    void Show(int mission, MissionEntranceTrigger ring)
    {
        ring.Object.IsActive = isFree;
        MapManager.LegendControl.AddMissionLegend((ulong)mission, ring.mapIcon, ring.Transform.Position, ring.missionName,
            isFree ? "" : WorldMissionManager.Busy);
    }

    async Task Place(int number)
    {
        var guid = $"Mission{number}";
        if (await EditorConfigManager.LoadConfig<MainMission>(guid) is not { } mission || !rings.ContainsKey(number))
            return;
        var ring = await LoaderManager.InstantiateAsync(MissionEntranceTrigger.PrefabPath, mission.activatePos, Quaternion.Identity,
            Vector3.One, MissionManager.entranceParent);
        if (ring == null || !rings.TryGetValue(number, out var other) || other != null)
        {
            ring?.Destroy();
            return;
        }
        var trigger = ring.Add<MissionEntranceTrigger>();
        (trigger.missionId, trigger.missionGuid) = (number, guid);
        (trigger.missionName, trigger.canAccept) = (mission.missionProperties.missionName, true);
        trigger.mapIcon = mission.mapIcon != 0 ? mission.mapIcon : MapIcon;
        rings[number] = trigger;
        MissionManager.entrancePrefab[number] = ring.Transform;
        Show(number, trigger);
        await trigger.ShowSceneInfo();
    }

    void Remove(int mission)
    {
        if (!rings.Remove(mission, out var ring))
            return;
        ring.Alive()?.Object.Destroy();
        MissionManager.entrancePrefab.Remove(mission);
        MapManager.LegendControl.RemoveMissionLegend((ulong)mission);
    }
}
