using System.Runtime.InteropServices;
using CitySim.Core;
using CitySim.Roads.Streaming;
using CitySim.Transit;

namespace CitySim.Traffic;

/// In a large city, lets the roads around the player come and those far away go.
[UpdateIn<InitializationGroup>, Before<SpawnerGroup>]
public sealed class TrafficRoadStreamingSystem : GameSystem
{
    readonly Dictionary<int, RoadSection> there = [];
    readonly Dictionary<int, Task<EntityScene?>> coming = [];
    readonly HashSet<int> missing = [];
    readonly List<int> gone = [];
    readonly List<RoadSectionData> linked = [];
    Query cars = null!;
    RoadMap roads;

    /// Gives the scene of a section; null when there is none.
    public Func<int, Task<EntityScene?>> Source { get; set; } = static _ => Task.FromResult<EntityScene?>(null);

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<RoadSections>();
        Require<CullPointTag>();
        Require<Config<RoadStreamingConfig>>();
        cars = Query().All<TrafficTag, TrafficPathComponent>();
    }

    protected override void OnUpdate() => Follow(World.Config<RoadStreamingConfig>().MostAtOnce);

    /// True once all roads near the player are there.
    public bool Follow(int mostAtOnce)
    {
        roads = World.Single<RoadMap>();
        var sections = World.Single<RoadSections>().All;
        var config = World.Config<RoadStreamingConfig>();
        var center = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position with { Y = 0 };
        var (hasChanged, isSettled) = (false, true);
        for (var i = 0; i < sections.Length; i++)
        {
            var away = Vector3.Distance(sections[i].Position, center);
            if (there.ContainsKey(i))
            {
                if (away > config.DistanceForStreamingOut && !IsInUse(sections[i]))
                    gone.Add(i);
            }
            else if (away < config.DistanceForStreamingIn && !missing.Contains(i))
            {
                if (!coming.TryGetValue(i, out var scene))
                    coming[i] = scene = Source(i);
                if (scene.IsCompleted && mostAtOnce-- > 0)
                    hasChanged |= Add(i, sections[i], scene);
                else
                    isSettled = false;
            }
        }
        foreach (var i in gone)
            Remove(i, sections[i]);
        if (hasChanged || gone.Count > 0)
            Link(sections);
        gone.Clear();
        return isSettled;
    }

    /// Somebody far away whom the player still sees.
    bool IsInUse(in RoadSectionData section)
    {
        foreach (var rows in cars)
        {
            var paths = rows.Read<TrafficPathComponent>();
            foreach (var i in rows)
                if (IsIn(section, paths[i].CurrentGlobalPathIndex) || IsIn(section, paths[i].NextGlobalPathIndex))
                    return true;
        }
        return false;

        static bool IsIn(in RoadSectionData section, int path) => path >= section.FirstPath && path < section.FirstPath + section.PathCount;
    }

    bool Add(int index, in RoadSectionData data, Task<EntityScene?> coming)
    {
        this.coming.Remove(index);
        if (!coming.IsCompletedSuccessfully || coming.Result is not { } scene)
        {
            missing.Add(index);
            Log.Error($"Section {index} of the roads is missing: nobody drives there.");
            return false;
        }
        var root = World.Load(scene);
        var section = there[index] = World.Single<RoadSection>();
        World.Destroy(root);
        roads.Graph.Add(section, data.FirstPath);
        roads.Distances.Add(section, data.FirstPath);
        roads.Places.AddRange(section.Places);
        return true;
    }

    void Remove(int index, RoadSectionData data)
    {
        there.Remove(index, out var section);
        roads.Graph.Remove(section, data.FirstPath);
        roads.Distances.Remove(data.FirstPath, data.PathCount);
        roads.Places.RemoveAll(place => place.Path >= data.FirstPath && place.Path < data.FirstPath + data.PathCount);
    }

    void Link(RoadSectionData[] sections)
    {
        linked.Clear();
        foreach (var (index, section) in there)
        {
            roads.Graph.Link(section, sections[index].FirstPath);
            linked.Add(sections[index]);
        }
        roads.Distances.Link(CollectionsMarshal.AsSpan(linked));
        // Whose way ended where a road was missing looks for one again.
        foreach (var rows in cars)
            if (!rows.Has<TrafficFixedRouteComponent>() && !rows.Has<TrainComponent>())
                foreach (var i in rows)
                    if (rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0)
                        rows.Switch<TrafficNextTrafficNodeRequestTag>(i, true);
    }
}
