/*
 * Runs the service that loads, pauses and unloads a city, with files held in memory. The
 * constructor puts a baked street, a shortened copy of it and the configuration that lists both
 * into the asset store before a test adds the service. The tests steer the service through events,
 * and game time moves on only when Step or Ask advances the manual clock and runs a frame. Logged
 * errors are collected in faults, next to those of the baker.
 */
using CitySim.Core;
using CitySim.Roads.Baking;
using Engine.Assets;
using Engine.Drawing;
using EngineTests;

namespace CitySimTests;

public class SceneServiceTests : IDisposable
{
    readonly SceneObject hub = new("hub");

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly MemoryAssets assets = new();
    readonly List<string> faults = [];

    public SceneServiceTests()
    {
        loop = new GameLoop(clock);
        AssetStore.Open("city", assets);
        // Only two scenes are listed. The name Missing has no entry, so the tests cover a whole
        // file, a damaged one and none at all.
        assets.Add("Config/EntityAssetCollector.asset", "data",
            """{ "$type": "EntityAssetCollector", "EntityScenes": { "Roads": "Roads.entities", "Damaged": "Damaged.entities" } }""");
        assets.Add("City/Cars.asset", "data",
            """
            { "$type": "CarCatalogue",
              "Kinds": [{ "Axles": [1, -1], "Size": [2, 1, 4], "Paints": ["#FFFFFF"], "Levels": [{ "Until": 0 }] }] }
            """);
        using var made = new EntityWorld();
        RoadBaker.Bake(new TwoEnds().Roads, made, faults.Add);
        assets.Add("Roads.entities", EntitySceneLoader.FileKind, made.Save());
        assets.Add("Damaged.entities", EntitySceneLoader.FileKind, made.Save()[..^100]);
        Log.Written += (level, text, _) =>
        {
            if (level >= global::Core.LogLevel.Error)
                faults.Add(text);
        };
    }

    /// <summary>Destroys the service, because it would also answer the requests of the next test.</summary>
    public void Dispose() => hub.DestroyNow();

    [Theory]
    [InlineData("Roads", true)]
    [InlineData("Damaged", false)]
    [InlineData("Missing", false)]
    public void The_game_does_not_wait_for_a_city_without_roads(string scene, bool drives)
    {
        hub.Add<SceneService>();
        // Ask returns true once the progress has reached 1, so a damaged or missing scene has to
        // report its end as well.
        Assert.True(Ask(scene));
        Assert.Equal(drives, faults.Count == 0);
        Assert.Equal(drives, DefaultWorldUtils.DefaultWorld!.Query().All<CitySim.Traffic.TrafficTag>().Count > 0);
        Assert.True(Ask(null));
        Assert.Null(DefaultWorldUtils.DefaultWorld);
    }

    [Fact]
    public void The_city_pauses_while_the_player_is_elsewhere()
    {
        hub.Add<SceneService>();
        Assert.True(Ask("Roads"));
        var world = DefaultWorldUtils.DefaultWorld!;
        var before = Places(world);
        MetrovaEvent.SendEvent(CityEvents.Resting, true);
        Assert.Null(DefaultWorldUtils.DefaultWorld);
        // Forty frames of 0.05 seconds are two seconds, enough for cars to move. The world is set
        // aside and not destroyed, so it can still be read, but nothing in it may change.
        Step(40);
        Assert.Equal(before, Places(world));
        MetrovaEvent.SendEvent(CityEvents.Resting, false);
        Assert.Same(world, DefaultWorldUtils.DefaultWorld);
        Step(40);
        Assert.NotEqual(before, Places(world));
        MetrovaEvent.SendEvent(CityEvents.Resting, true);
        // The city is unloaded while it is set aside, so the end of the rest must not bring it
        // back.
        Assert.True(Ask(null));
        MetrovaEvent.SendEvent(CityEvents.Resting, false);
        Assert.Null(DefaultWorldUtils.DefaultWorld);
    }

    /// <summary>The player goes indoors before the city is loaded.</summary>
    [Fact]
    public void A_city_goes_on_loading_while_the_player_is_indoors()
    {
        hub.Add<SceneService>();
        Assert.True(Ask("Roads", static () => MetrovaEvent.SendEvent(CityEvents.Resting, true)));
        Assert.Null(DefaultWorldUtils.DefaultWorld);
        Step(10);
        MetrovaEvent.SendEvent(CityEvents.Resting, false);
        var before = Places(DefaultWorldUtils.DefaultWorld!);
        Step(40);
        Assert.NotEqual(before, Places(DefaultWorldUtils.DefaultWorld!));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_deserted_city_has_no_cars_even_in_the_distance(bool isDeserted)
    {
        SceneService.IsDeserted = isDeserted;
        hub.Add<SceneService>();
        Assert.True(Ask("Roads"));
        Step(2);
        Assert.Equal(isDeserted, Places(DefaultWorldUtils.DefaultWorld!).Count == 0);
        Assert.Equal(isDeserted, Scene.FindAll<MovingCopies>().Sum(static copies => copies.Count) == 0);
        // The flag is static and would otherwise carry over to the tests that follow.
        SceneService.IsDeserted = false;
    }

    static List<Vector3> Places(EntityWorld world)
    {
        var places = new List<Vector3>();
        // The positions stay in the order of the query, and lists are compared item by item, so a
        // single car that moves makes two results differ.
        foreach (var rows in world.Query().All<CitySim.Traffic.TrafficTag, LocalTransform>())
            foreach (var i in rows)
                places.Add(rows.Read<LocalTransform>()[i].Position);
        return places;
    }

    void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            clock.Advance(0.05);
            loop.Step();
        }
    }

    /// <summary>Loads a scene. <paramref name="meanwhile"/> is called when the first file was read.</summary>
    bool Ask(string? scene, Action? meanwhile = null)
    {
        var progress = 0f;
        MetrovaEvent.SendEvent(CityEvents.LoadScene, scene, reported =>
        {
            // The new value is stored after this check, so the first report calls meanwhile, and a
            // later one does so only while the reports before it were zero.
            if (progress == 0)
                meanwhile?.Invoke();
            progress = reported;
        });
        // Nothing else steps the loop here, so the wait runs the frames itself. After 30 seconds
        // it gives up and returns false.
        return SpinWait.SpinUntil(() =>
        {
            clock.Advance(0.05);
            loop.Step();
            return progress >= 1;
        }, TimeSpan.FromSeconds(30));
    }
}
