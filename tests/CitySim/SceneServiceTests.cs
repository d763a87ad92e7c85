using CitySim.Core;
using CitySim.Roads.Baking;
using Engine.Assets;
using EngineTests;

namespace CitySimTests;

public class SceneServiceTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly MemoryAssets assets = new();
    readonly List<string> faults = [];

    public SceneServiceTests()
    {
        loop = new GameLoop(clock);
        AssetStore.Open("city", assets);
        assets.Add("Config/EntityAssetCollector.asset", "data",
            """{ "$type": "EntityAssetCollector", "EntityScenes": { "Roads": "Roads.entities", "Damaged": "Damaged.entities" } }""");
        assets.Add("City/Cars.asset", "data",
            """{ "$type": "CarCatalogue", "Kinds": [{ "Axles": [1, -1], "Size": [2, 1, 4], "Paints": ["#FFFFFF"] }] }""");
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

    [Theory]
    [InlineData("Roads", true)]
    [InlineData("Damaged", false)]
    [InlineData("Missing", false)]
    public void A_city_without_roads_has_no_traffic_and_nobody_waits_for_it(string scene, bool drives)
    {
        new SceneObject("hub").Add<SceneService>();
        Assert.True(Ask(scene));
        Assert.Equal(drives, faults.Count == 0);
        Assert.Equal(drives, DefaultWorldUtils.DefaultWorld!.Query().All<CitySim.Traffic.TrafficTag>().Count > 0);
        Assert.True(Ask(null));
        Assert.Null(DefaultWorldUtils.DefaultWorld);
    }

    bool Ask(string? scene)
    {
        var progress = 0f;
        MetrovaEvent.SendEvent(CityEvents.LoadScene, scene, reported => progress = reported);
        return SpinWait.SpinUntil(() =>
        {
            clock.Advance(0.05);
            loop.Step();
            return progress >= 1;
        }, TimeSpan.FromSeconds(30));
    }
}
