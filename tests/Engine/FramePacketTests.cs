/*
 * Checks what ends up in a frame packet for small scenes: which meshes are drawn and how often,
 * with which colours, reflections and crisp shadows. The base class provides the camera, the
 * meshes, the packet and the helpers; a test places objects with Show, fills the packet with Read
 * and then inspects its lists. Tests that change the static Graphics settings restore them right
 * after the last Read, before they assert.
 */
using System.Numerics;
using Engine.Drawing;
using Engine;

namespace EngineTests;

public class FramePacketTests : PacketScene
{
    [Theory]
    [InlineData(10, "box", 0)]
    [InlineData(30, "ball", 1)]
    [InlineData(90, "", 2)]
    public void Levels_of_detail_follow_the_distance(float distance, string shown, int level)
    {
        var group = new SceneObject("group").Add<LevelGroup>();
        // A value that no level has, so the test also notices if level 0 is never announced.
        var asked = -1;
        group.Changed += (_, wanted) => asked = wanted;
        group.Add(20, Show(box, group.Transform));
        group.Add(60, Show(ball, group.Transform));
        // The limits are 20 and 60 m: at 30 m the second mesh is shown, and at 90 m none, which is
        // reported as level 2.
        group.Transform.Position = new Vector3(0, 0, distance);
        Assert.Equal(shown, string.Join(' ', Read().Select(draw => draw.Mesh!.Name)));
        Assert.Equal(level, asked);
    }

    [Fact]
    public void Equal_things_share_a_draw_call_and_keep_their_colours()
    {
        for (var i = 0; i < 3; i++)
            Show(box).Palette = [new Color32((byte)i, 0, 0)];
        Show(ball);
        // This box and the next must not be counted: one only casts a shadow, the other is on
        // layer 5, which the camera's mask leaves out. Three of five boxes remain.
        Show(box).Shadows = ShadowMode.Only;
        Show(box).Object.Layer = 5;
        camera.CullingMask = ~(1 << 5);

        var draws = Read();
        Assert.Equal([("ball", 1), ("box", 3)], draws.Select(draw => (draw.Mesh!.Name, draw.InstanceCount)).Order());
        var boxes = draws.Single(draw => draw.Mesh == box);
        // Each instance points to its own first colour, so one draw call can hold boxes of
        // different colours. The order of the instances doesn't matter, hence the sorting.
        var reds = packet.Instances.Skip(boxes.FirstInstance).Take(3).Select(instance => (int)packet.Colors[instance.FirstColor].R);
        Assert.Equal([0, 1, 2], reds.Order());
    }

    /// <summary>
    /// The model is out of view, as that of somebody who lies at the edge of the picture, but its second bone may have moved into view.
    /// </summary>
    [Theory]
    [InlineData("in view", 0, true, 2, 1)]
    [InlineData("out of view", 30, true, 2, 0)]
    [InlineData("in view, but no vertex has weights", 0, false, 2, 0)]
    [InlineData("in view, but the mesh doesn't say where it is at rest", 0, true, 1, 0)]
    public void Meshes_are_drawn_where_their_bones_are(string bone, float height, bool hasWeights, int offsets, int expected)
    {
        // The vertices are moved up by 2 m and the bone offsets take that back, so the mesh
        // appears around the bone itself. All weight is on bone 1; with a single offset, that bone
        // has none.
        var rest = new Vector3(0, 2, 0);
        var shape = MeshBuilder.Box(Vector3.One, new Color32(255, 255, 255));
        var renderer = Show(new Mesh(new MeshData
        {
            Vertices = [.. shape.Vertices.Select(vertex => vertex with { Position = vertex.Position + rest })],
            Indices = shape.Indices,
            Weights = !hasWeights ? [] : [.. shape.Vertices.Select(static _ => new BoneWeights(1, 0, 0, 0, 255, 0, 0, 0))],
            BoneOffsets = [.. Enumerable.Repeat(Matrix4x4.CreateTranslation(-rest), offsets)],
        }, "hair"));
        renderer.Transform.Position = new Vector3(0, 30, 10);
        renderer.Bones = [renderer.Transform, new SceneObject("head", renderer.Transform).Transform];
        // Bone 0 stays 30 m up, out of view, so this bone alone decides whether the mesh is drawn.
        renderer.Bones[1].Position = new Vector3(0, height, 10);
        Assert.True(Read().Length == expected, $"The bone is {bone}, and {packet.Draws.Count} meshes are drawn.");
    }

    /// <summary>The second lamp is above the camera's view, but its reflection in the wet street is visible.</summary>
    [Theory]
    [InlineData("dry night", 0, 1, 0, 1)]
    [InlineData("wet night", 1, 1, 0, 3)]
    [InlineData("wet noon", 1, 0, 0, 1)]
    [InlineData("white night", 1, 1, 1, 1)]
    public void Wet_streets_reflect_lamps_at_night(string when, float wetness, float darkness, float snow, int expected)
    {
        var usual = Graphics.Daylight;
        Graphics.Daylight = Daylight.Night with { Wetness = wetness, Darkness = darkness, Snow = snow };
        var lamps = new SceneObject("lamps").Add<Placements>();
        lamps.Material = Material.Halo;
        lamps.Levels = [new MeshLevel(Mesh.Square, 100)];
        lamps.Add(new Placement(new Vector3(0, 0, 20)));
        lamps.Add(new Placement(new Vector3(0, 40, 20)));
        Read();
        Graphics.Daylight = usual;
        // Only the draws of the first view count. The low lamp gives 1, and on a wet night the
        // reflections of both lamps make it 3; daylight or snow takes the reflections away.
        var shown = packet.Draws.ToArray()[packet.Views[0].SeenThrough].Sum(static draw => draw.InstanceCount);
        Assert.True(shown == expected, $"{when}: {shown} lamps and reflections instead of {expected}");
    }

    [Fact]
    public void A_door_that_a_car_has_lost_leaves_the_exact_shadow_of_the_car()
    {
        var usual = Graphics.Quality;
        Graphics.Quality = Quality.High;
        var car = new SceneObject("car");
        car.Transform.Position = new Vector3(0, 0, 10);
        Show(box, car.Transform);
        var door = Show(box, car.Transform);
        car.Add<PerObjShadowRenderingController>();
        Read();
        // Place.X is the reciprocal of the shadow's width, so this turns it back into a length.
        var width = 1 / Assert.Single(packet.Crisp).Place.X;
        door.Transform.SetParent(null);
        // If the door still belonged to the car, the shadow would have to span these 50 m and its
        // width would change.
        door.Transform.Position += new Vector3(50, 0, 0);
        Read();
        Graphics.Quality = usual;
        Assert.Equal(width, 1 / Assert.Single(packet.Crisp).Place.X, 1e-4f);
    }
}
