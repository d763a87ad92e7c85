/*
 * Checks what CityManager asks of the city simulation when the player's scene changes, and how
 * long it waits for an answer. The constructor puts a hub prefab for each of two cities into
 * memory; its Simulation component subscribes to the city events and writes each request into a
 * shared list. Go changes the city and compares that list and the loaded hub with what is
 * expected. Time passes only through Step, at 0.1 s per frame.
 */
using CitySim.Core;
using CitySim.Props;
using Engine.Assets;
using Engine.Drawing;
using EngineTests;

namespace GameTests;

/// <summary>
/// The city's simulation starts and ends with the player's stay. In these tests, listeners take the place of the simulation.
/// </summary>
public sealed class CityManagerTests
{
    /// <summary>
    /// Static because the Simulation is created from a prefab and its static handlers have no
    /// reference to the test. The values outlive a test, so Go clears the list first and the tests
    /// set answers back to true.
    /// </summary>
    static readonly List<string> heard = [];
    static Action<float>? report;
    static bool answers = true;

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public CityManagerTests()
    {
        loop = new GameLoop(clock);
        Workers.KeepPaceWith(loop);
        var assets = new MemoryAssets();
        foreach (var city in new[] { "Harbour", "Hills" })
            assets.Add($"{city}/City/Hub.prefab", "template",
                $$"""{ "name": "{{city}}", "components": [{ "$type": "Simulation" }] }""");
        AssetStore.Open("cities", assets);
        Finish(CityManager.CreateInstance());
        Finish(CityManager.Clear()); // Switches the simulation off, as it is after any earlier city.
    }

    /// <summary>
    /// Each line changes the player's scene. It names the requests that the simulation must then get, and the scene whose streets must be
    /// loaded.
    /// </summary>
    [Fact]
    public void The_city_simulation_starts_and_ends_with_the_players_stay()
    {
        // Leaving a city is a load request with a null name, which the interpolated string shows
        // as nothing after "loads".
        const string comes = "loads EntitySubScene", goes = "loads , active False", wakes = "rests False";
        // With traffic switched off, a change of city must send no request and load no hub.
        Define.openTraffic = false;
        Go("Harbour", "", null);
        Define.openTraffic = true;
        Finish(CityManager.Clear());

        Go("Harbour", $"{comes}, active True", "Harbour");
        // Entering the city that is already loaded only wakes it; a second load request would show
        // up in the list.
        Go("Harbour", wakes, "Harbour");
        Finish(CityManager.Rest());
        Assert.Equal("rests True", heard[^1]);
        Go("Harbour", wakes, "Harbour");
        Go("Hills", $"{goes}, {comes}, active True", "Hills");
        Go("A room without streets", goes, null);
        Go("Hills", $"{comes}, active True", "Hills");
        Go(null, goes, null);
    }

    /// <summary>Without an answer from the simulation the game goes on without traffic.</summary>
    [Fact]
    public void The_game_waits_for_the_city_to_load_but_not_for_ever()
    {
        answers = false;
        var steps = 0;
        var change = CityManager.ChangeCity("Harbour", () => steps++);
        Step(20);
        // A progress of 0.9 must not end the wait, but 1.1 must. The 4 s that pass here are still
        // within the time limit.
        report!(0.9f);
        Step(20);
        Assert.False(change.IsCompleted, "The city is still loading.");
        report(1.1f);
        Finish(change);
        Assert.Equal(3, steps);

        answers = true;
        Finish(CityManager.Clear());
        answers = false;
        change = CityManager.ChangeCity("Harbour");
        // Nobody answers now. The change must still be waiting after 9 s and have given up after
        // 12 s.
        Step(90);
        Assert.False(change.IsCompleted);
        Step(30);
        Assert.True(change.IsCompletedSuccessfully);
        answers = true;
        Finish(CityManager.Clear());
    }

    [Fact]
    public void A_lamp_that_was_knocked_over_shines_again_in_the_next_city()
    {
        var halos = new SceneObject("Glow").Add<Placements>();
        halos.Add(new Placement { Position = new Vector3(0, 5, 9) });
        halos.Object.Add<LampHalos>();
        var lamp = new PropKind { Light = new Vector3(0, 5, 0) };
        Go("Harbour", "loads EntitySubScene, active True", "Harbour");
        // The lamp stands at (0, 0, 9) and its light is 5 m above it, exactly where the halo was
        // placed. That match is how the right halo disappears.
        MetrovaEvent.SendEvent(CityEvents.PropBreaks, new Prop(lamp, -7, new Vector3(0, 0, 9), 0));
        Assert.Equal((0, true), (halos.Count, TakenOut.Numbers.Contains(-7)));
        Finish(CityManager.Clear());
        Assert.Equal((1, false), (halos.Count, TakenOut.Numbers.Contains(-7)));
    }

    void Go(string? city, string asked, string? hub)
    {
        heard.Clear();
        Finish(CityManager.ChangeCity(city));
        Assert.Equal(asked, string.Join(", ", heard));
        // SingleOrDefault throws if both hubs are present, so this also proves that the old city
        // is gone.
        Assert.Equal(hub, Engine.Scene.Active.Roots.SingleOrDefault(static root => root.Name is "Harbour" or "Hills")?.Name);
    }

    void Finish(Task task)
    {
        for (var i = 0; i < 100 && !task.IsCompleted; i++)
            Step(1);
        Step(1);
        // The task has no other observer, so this is where its exception reaches the test.
        task.GetAwaiter().GetResult();
    }

    void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            clock.Advance(0.1);
            loop.Step();
        }
    }

    sealed class Simulation : Behaviour
    {
        protected override void OnEnable()
        {
            MetrovaEvent.Subscribe(CityEvents.LoadScene, Load);
            MetrovaEvent.Subscribe(CityEvents.TrafficActive, Switch);
            MetrovaEvent.Subscribe(CityEvents.Resting, static isResting => heard.Add($"rests {isResting}"));
        }

        static void Load(string? name, Action<float> progress)
        {
            heard.Add($"loads {name}");
            report = progress;
            if (answers)
                progress(1.1f);
        }

        static void Switch(bool active) => heard.Add($"active {active}");
    }
}
