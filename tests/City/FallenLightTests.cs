/*
 * Lets a car knock over one traffic light and checks, through the states the road graph reports,
 * that some of its paths lose their signal and get it back later.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Props;
using CitySim.Roads;
using Engine;
using Engine.Entities;

namespace CityTests;

public class FallenLightTests
{
    [Fact]
    public void Where_a_traffic_light_lies_on_the_ground_those_who_come_from_there_have_none()
    {
        using var city = new DrivenCity(1024, 0);
        var graph = city.Graph;
        var frames = city.World.Query().All<LightFrameData, LocalTransform>();
        var foot = city.World.Read<LocalTransform>(frames.First).Position;
        var light = city.World.Read<LightFrameData>(frames.First).Light;
        var (before, all) = (CountLit(), frames.Count);
        // The prop with signals gets the position of the light's frame, which ties the two
        // together.
        city.World.Add(city.World.Create(), new PropMap([new PropKind { HasSignals = true, Places = [foot.X, foot.Y, foot.Z, 0] }]));
        var marker = new SceneObject("car").Add<CarMarker>();
        for (var way = -9f; way < 0; way += 8 * DrivenCity.Step)
        {
            marker.Transform.Position = foot + new Vector3(0, 0, way);
            city.Run();
        }
        // Those from the other side still see theirs.
        Assert.InRange(CountLit(), 1, before - 1);
        // Exactly one frame may be marked as damaged.
        Assert.Equal(all - 1, city.World.Query().All<LightFrameData>().None<PropsDamagedTag>().Count);
        marker.Transform.Position = new Vector3(0, 0, -900);
        // The car is far away now, and after 260 frames all paths must show their light again.
        city.Run(260);
        Assert.Equal(before, CountLit());
        marker.Object.DestroyNow();

        // Counts the paths governed by this light that report a state.
        int CountLit() => Enumerable.Range(0, graph.Count)
            .Count(path => graph.GetPathData(path).Light == light && graph.LightOf(path) != LightState.Uninitialized);
    }
}
