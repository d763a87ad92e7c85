/*
 * Keeps the road graph, path distances, parking places and pavements in step with the sections
 * near the cull point. On each update Follow marks distant unused sections as gone, requests near
 * ones from Source and takes those whose tasks have finished. If anything was marked, Change
 * applies it in a fixed order: unlink, remove, add, then link again. The lists gone, come and
 * touched carry the marks between these methods and are empty again when Follow returns.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads.Streaming;
using CitySim.Transit;

namespace CitySim.Traffic;

/// <summary>Loads the roads and pavements around the player in a large city, and unloads those far away.</summary>
[UpdateIn<InitializationGroup>, Before<SpawnerGroup>]
public sealed class TrafficRoadStreamingSystem : GameSystem
{
    /// <summary>
    /// Loaded sections by their index in RoadSections.All, which is also the key of the other
    /// collections here.
    /// </summary>
    readonly Dictionary<int, RoadSection> there = [];
    readonly Dictionary<int, Task<RoadSection?>> coming = [];
    /// <summary>
    /// Sections that failed to load or don't exist. Nothing is taken out again, so Source is not
    /// asked for them a second time.
    /// </summary>
    readonly HashSet<int> missing = [];
    readonly List<int> gone = [], come = [], touched = [];
    Query cars = null!, people = null!;
    /// <summary>
    /// Both are fetched anew at the start of Follow, and the helper methods rely on that.
    /// </summary>
    RoadMap roads;
    PedestrianGraph pavements = null!;

    /// <summary>Loads a section by its number. The result is null if there is none.</summary>
    public Func<int, Task<RoadSection?>> Source { get; set; } = static _ => Task.FromResult<RoadSection?>(null);

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<RoadSections>();
        Require<CullPointTag>();
        Require<Config<RoadStreamingConfig>>();
        cars = Query().All<TrafficTag, TrafficPathComponent>();
        people = Query().All<DestinationComponent>();
    }

    protected override void OnUpdate() => Follow(World.Config<RoadStreamingConfig>().MostAtOnce);

    /// <summary>Loads and unloads at most this many sections. Returns true once all roads near the player are loaded.</summary>
    public bool Follow(int mostAtOnce)
    {
        roads = World.Single<RoadMap>();
        pavements = World.Single<PedestrianGraphReference>().Graph;
        var sections = World.Single<RoadSections>().All;
        var config = World.Config<RoadStreamingConfig>();
        var center = World.CullPoint with { Y = 0 };
        var isSettled = true;
        // Only marks sections, because removing them here would change the dictionary during the
        // loop. The unloading distance must exceed the loading distance, or a section between the
        // two would be unloaded and loaded in turn. The scan of cars and people comes last, so it
        // runs only for distant sections.
        foreach (var index in there.Keys)
            if (gone.Count < mostAtOnce && Vector3.Distance(sections[index].Position, center) > config.DistanceForStreamingOut
                && !IsInUse(sections[index]))
                gone.Add(index);
        for (var i = 0; i < sections.Length; i++)
            if (Vector3.Distance(sections[i].Position, center) < config.DistanceForStreamingIn
                && !there.ContainsKey(i) && !missing.Contains(i))
            {
                // The task is kept between updates, so a slow section is requested once and polled
                // until it has finished.
                if (!coming.TryGetValue(i, out var section))
                    coming[i] = section = Source(i);
                if (section.IsCompleted && come.Count < mostAtOnce)
                    Take(i, section);
                else
                    isSettled = false;
            }
            else
                coming.Remove(i);
        if (come.Count + gone.Count > 0)
            Change(sections);
        // Missing sections count as settled, so a caller that waits for true doesn't wait for them
        // forever.
        return isSettled;
    }

    /// <summary>Returns whether a car or person is still in the section or about to enter it. It must then stay loaded.</summary>
    bool IsInUse(in RoadSectionData section)
    {
        foreach (var rows in cars)
        {
            var paths = rows.Read<TrafficPathComponent>();
            foreach (var i in rows)
                if (section.HasPath(paths[i].CurrentGlobalPathIndex) || section.HasPath(paths[i].NextGlobalPathIndex))
                    return true;
        }
        foreach (var rows in people)
        {
            var ways = rows.Read<DestinationComponent>();
            foreach (var i in rows)
                if (section.HasPavement(ways[i].DestinationNode) || section.HasPavement(ways[i].PreviousDestinationNode))
                    return true;
        }
        return false;
    }

    void Take(int index, Task<RoadSection?> coming)
    {
        this.coming.Remove(index);
        // Success is checked first, because reading the result of a failed task would throw.
        if (!coming.IsCompletedSuccessfully || coming.Result is not { } section)
        {
            missing.Add(index);
            Log.Error($"Section {index} of the roads is missing, so it has no traffic.");
            return;
        }
        // The section is listed as loaded before its paths are in the graph. Change tells such
        // sections apart by the list come.
        there[index] = section;
        come.Add(index);
    }

    /// <summary>Adds and removes sections. Of the others, only those whose connections have changed are linked again.</summary>
    void Change(RoadSectionData[] sections)
    {
        // Unlinks loaded sections that go or that refer to a changed one. New sections are
        // skipped, as their distances aren't added yet. If 5 arrives and only 4 leads to it, 4 is
        // unlinked and later linked together with 5, while 3 stays as it is.
        foreach (var (index, section) in there)
            if (!come.Contains(index) && (gone.Contains(index) || LeadsToChanged(section, sections)))
            {
                roads.Distances.Unlink(sections[index]);
                touched.Add(index);
            }
        foreach (var index in gone)
        {
            Remove(index, sections[index]);
            // A removed section must not be linked again below, where its entry in the dictionary
            // would be missing.
            touched.Remove(index);
        }
        foreach (var index in come)
        {
            Add(there[index], sections[index]);
            touched.Add(index);
        }
        // Linking waits until all sections are added, since new ones can refer to each other.
        foreach (var index in touched)
            roads.Graph.Link(there[index], sections[index].FirstPath);
        foreach (var index in touched)
            roads.Distances.Link(sections[index]);
        // Pavements are linked again for all loaded sections, not only the touched ones.
        foreach (var (index, section) in there)
            pavements.Link(section, sections[index].FirstPavement);
        gone.Clear();
        come.Clear();
        touched.Clear();
        roads.Squares.Forget();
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

    /// <summary>
    /// Compares path numbers with the ranges in the section data, so it also works for sections
    /// whose paths are not in the graph.
    /// </summary>
    bool IsChanged(int path, RoadSectionData[] sections)
    {
        foreach (var index in come)
            if (sections[index].HasPath(path))
                return true;
        foreach (var index in gone)
            if (sections[index].HasPath(path))
                return true;
        return false;
    }

    void Add(in RoadSection section, in RoadSectionData data)
    {
        roads.Graph.Add(section, data.FirstPath);
        roads.Distances.Add(section, data.FirstPath);
        roads.Places.AddRange(section.Places);
        pavements.Add(section, data.FirstPavement);
    }

    void Remove(int index, RoadSectionData data)
    {
        there.Remove(index, out var section);
        roads.Graph.Remove(section, data.FirstPath);
        roads.Distances.Remove(data.FirstPath, data.PathCount);
        roads.Places.RemoveAll(place => data.HasPath(place.Path));
        pavements.Remove(section, data.FirstPavement);
    }

    /// <summary>Lets cars choose a next path again if theirs ended at a road that wasn't loaded.</summary>
    void LookAgain()
    {
        // This runs after linking, so the new choice can find the added roads. Trains and cars on
        // fixed routes are left out.
        foreach (var rows in cars)
            if (!rows.Has<TrafficFixedRouteComponent>() && !rows.Has<TrainComponent>())
                foreach (var i in rows)
                    if (rows.Read<TrafficPathComponent>()[i].NextGlobalPathIndex < 0)
                        rows.Switch<TrafficNextTrafficNodeRequestTag>(i, true);
    }
}
