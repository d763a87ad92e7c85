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
    readonly List<int> gone = [], come = [], touched = [];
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
        var isSettled = true;
        foreach (var index in there.Keys)
            if (gone.Count < mostAtOnce && Vector3.Distance(sections[index].Position, center) > config.DistanceForStreamingOut
                && !IsInUse(sections[index]))
                gone.Add(index);
        for (var i = 0; i < sections.Length; i++)
            if (Vector3.Distance(sections[i].Position, center) < config.DistanceForStreamingIn
                && !there.ContainsKey(i) && !missing.Contains(i))
            {
                if (!coming.TryGetValue(i, out var scene))
                    coming[i] = scene = Source(i);
                if (scene.IsCompleted && come.Count < mostAtOnce)
                    Read(i, scene);
                else
                    isSettled = false;
            }
        if (come.Count + gone.Count > 0)
            Change(sections);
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

    void Read(int index, Task<EntityScene?> coming)
    {
        this.coming.Remove(index);
        if (!coming.IsCompletedSuccessfully || coming.Result is not { } scene)
        {
            missing.Add(index);
            Log.Error($"Section {index} of the roads is missing: nobody drives there.");
            return;
        }
        var root = World.Load(scene);
        there[index] = World.Single<RoadSection>();
        World.Destroy(root);
        come.Add(index);
    }

    /// Only roads that lead there are linked anew.
    void Change(RoadSectionData[] sections)
    {
        foreach (var (index, section) in there)
            if (!come.Contains(index) && (gone.Contains(index) || LeadsToChanged(section, sections)))
            {
                roads.Distances.Unlink(sections[index]);
                touched.Add(index);
            }
        foreach (var index in gone)
        {
            Remove(index, sections[index]);
            touched.Remove(index);
        }
        foreach (var index in come)
        {
            Add(there[index], sections[index].FirstPath);
            touched.Add(index);
        }
        foreach (var index in touched)
            roads.Graph.Link(there[index], sections[index].FirstPath);
        foreach (var index in touched)
            roads.Distances.Link(sections[index]);
        gone.Clear();
        come.Clear();
        touched.Clear();
        LookAgain();
    }

    bool LeadsToChanged(in RoadSection section, RoadSectionData[] sections)
    {
        foreach (var path in section.Related)
            if (IsChanged(path, sections))
                return true;
        foreach (var crossing in section.Intersections)
            if (IsChanged(crossing.IntersectedPathIndex, sections))
                return true;
        return false;
    }

    bool IsChanged(int path, RoadSectionData[] sections)
    {
        foreach (var index in come)
            if (sections[index].Has(path))
                return true;
        foreach (var index in gone)
            if (sections[index].Has(path))
                return true;
        return false;
    }

    void Add(in RoadSection section, int first)
    {
        roads.Graph.Add(section, first);
        roads.Distances.Add(section, first);
        roads.Places.AddRange(section.Places);
    }

    void Remove(int index, RoadSectionData data)
    {
        there.Remove(index, out var section);
        roads.Graph.Remove(section, data.FirstPath);
        roads.Distances.Remove(data.FirstPath, data.PathCount);
        roads.Places.RemoveAll(place => data.Has(place.Path));
    }

    /// Whose way ended where a road was missing.
    void LookAgain()
    {
        foreach (var rows in cars)
            if (!rows.Has<TrafficFixedRouteComponent>() && !rows.Has<TrainComponent>())
                foreach (var i in rows)
                    if (rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0)
                        rows.Switch<TrafficNextTrafficNodeRequestTag>(i, true);
    }
}
