using System.Numerics;
using Engine;
using Engine.Drawing;

namespace EngineTests;

public class FramePacketTests
{
    static readonly Mesh box = new(MeshBuilder.Box(Vector3.One, new Color32(255, 255, 255)), "box");
    static readonly Mesh ball = new(new MeshBuilder().AddBall(default, Vector3.One, new Color32(255, 255, 255)).ToMesh(), "ball");

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly FramePacket packet = new();
    readonly Camera camera;

    public FramePacketTests()
    {
        if (Scene.Active != Scene.Main)
            Scene.Active.Unload();
        Scene.Open("test");
        loop = new GameLoop(clock);
        Graphics.DrawWith(new NullDrawer());
        camera = new SceneObject("camera").Add<Camera>();
    }

    [Theory]
    [InlineData(10, "box", 0)]
    [InlineData(30, "ball", 1)]
    [InlineData(90, "", 2)]
    public void Levels_of_detail_follow_the_distance(float distance, string shown, int level)
    {
        var group = new SceneObject("group").Add<LevelGroup>();
        var asked = -1;
        group.Changed += (_, wanted) => asked = wanted;
        group.Add(20, Show(box, group.Transform));
        group.Add(60, Show(ball, group.Transform));
        group.Transform.Position = new Vector3(0, 0, distance);
        Assert.Equal(shown, string.Join(' ', Read().Select(draw => draw.Mesh!.Name)));
        Assert.Equal(level, asked);
    }

    [Fact]
    public void Equal_things_are_one_draw_and_keep_their_colours()
    {
        for (var i = 0; i < 3; i++)
            Show(box).Palette = [new Color32((byte)i, 0, 0)];
        Show(ball);
        Show(box).Shadows = ShadowMode.Only;
        Show(box).Object.Layer = 5;
        camera.CullingMask = ~(1 << 5);

        var draws = Read();
        Assert.Equal([("ball", 1), ("box", 3)], draws.Select(draw => (draw.Mesh!.Name, draw.InstanceCount)).Order());
        var boxes = draws.Single(draw => draw.Mesh == box);
        var reds = packet.Instances.Skip(boxes.FirstInstance).Take(3).Select(instance => (int)packet.Colors[instance.FirstColor].R);
        Assert.Equal([0, 1, 2], reds.Order());
    }

    /// How many things are drawn into the sun's map in each frame: those that stand still, and those that move.
    [Fact]
    public void Still_shadows_are_drawn_only_when_the_view_has_moved_on()
    {
        for (var i = 0; i < 8; i++)
            Show(i % 2 == 0 ? box : ball).Transform.Position = new Vector3(i, 0, 20);
        Assert.Equal((8, 0), Shadows());
        Assert.Equal((0, 0), Shadows());

        camera.Transform.Position = new Vector3(0, 0, 11);
        Assert.Equal([(2, 0), (2, 0), (2, 0), (2, 0), (0, 0)], Enumerable.Range(0, 5).Select(_ => Shadows()).ToArray());

        var mover = Show(box);
        mover.Transform.Position = new Vector3(0, 0, 15);
        Shadows();
        mover.Transform.Position += Vector3.UnitX;
        Assert.Equal((0, 1), Shadows());
    }

    MeshRenderer Show(Mesh mesh, Transform? parent = null)
    {
        var renderer = new SceneObject("shown", parent).Add<MeshRenderer>();
        renderer.Mesh = mesh;
        if (parent == null)
            renderer.Transform.Position = new Vector3(0, 0, 10);
        return renderer;
    }

    DrawCall[] Read()
    {
        clock.Advance(0.1);
        loop.Step();
        Graphics.Collect(packet);
        return packet.Draws.ToArray()[packet.Views[0].Solid];
    }

    (int Still, int Moving) Shadows()
    {
        Read();
        return (Count(packet.Shadow.Still), Count(packet.Shadow.Moving));

        int Count(Range range) => packet.Draws.ToArray()[range].Sum(draw => draw.InstanceCount);
    }
}
