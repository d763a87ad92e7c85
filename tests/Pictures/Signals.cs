/*
 * Shows four traffic lights, each held in one state, and two pedestrian lights in front of them.
 * Build places the furniture as plain meshes and creates one entity per light in a world of its
 * own. Those entities point by index into the cycles of one path graph, and DrawnLamps draws from
 * that world whenever the camera begins to render.
 */
using City.MeshKit;
using City.Props;
using CitySim.Roads;
using Engine.Assets;
using Engine.Entities;

namespace PicturesTests;

/// <summary>Traffic lights in all their states.</summary>
public class Signals : PictureTest
{
    readonly EntityWorld world = new();

    protected override void Build()
    {
        var catalogue = AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(LampCatalogue.Path).Get<LampCatalogue>()!;
        ShowGround(color: Paints.Asphalt);
        LookFrom(new Vector3(3, 1.7f, 11), new Vector3(-0.5f, 3.6f, 0));
        Camera.FieldOfView = 52;
        LightState[] states = [LightState.Red, LightState.RedYellow, LightState.Green, LightState.Yellow];
        // Each cycle has a single entry, so its light has no second state to change to. A cycle's
        // position follows the order of states, and Light below relies on that.
        world.Add(world.Create(), new PathGraphReference
            { Graph = new PathGraph([], [], [], [], [.. states.Select(static state => new LightCycle([new(state, 10)]))]) });
        for (var i = 0; i < states.Length; i++)
        {
            var place = new Vector3(i * 5.4f - 10, 0, 0);
            Show(Furniture.TrafficLight.Make(Detail.Near), place);
            var light = world.Create();
            world.Add(light, new LocalTransform(place, Quaternion.Identity));
            world.Add(light, new LightFrameData { Light = i, Arm = 1 });
        }
        // Adds both states of the lights for pedestrians.
        foreach (var (i, x) in new[] { (0, 2.6f), (2, 4f) })
        {
            var place = new Vector3(x, 0, 5);
            Show(Furniture.WalkLight.Make(Detail.Near), place);
            var light = world.Create();
            world.Add(light, new LocalTransform(place, Quaternion.Identity));
            // Index 0 is the red cycle and 2 the green one, in the order of states.
            world.Add(light, new LightFrameData { Light = i, IsForWalkers = true });
        }
        var lamps = new DrawnLamps(catalogue, world);
        Camera.BeginRendering += _ => lamps.Draw();
    }
}
