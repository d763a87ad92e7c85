/*
 * Sets up an empty scene with one camera, a clock moved by hand and a drawer that draws nothing;
 * derived tests add objects and call Read to see the resulting draws.
 */
using System.Numerics;
using Engine.Drawing;
using Engine;

namespace EngineTests;

/// <summary>Base of tests with a scene whose frames are collected but not drawn.</summary>
public abstract class PacketScene
{
    protected static readonly Mesh box = new(MeshBuilder.Box(Vector3.One, new Color32(255, 255, 255)), "box");
    protected static readonly Mesh ball = new(new MeshBuilder().AddBall(default, Vector3.One, new Color32(255, 255, 255)).ToMesh(), "ball");

    readonly ManualClock clock = new();
    readonly GameLoop loop;
    protected readonly FramePacket packet = new();
    protected readonly Camera camera;

    protected PacketScene()
    {
        // The active scene is static state, so one left by an earlier test is unloaded first.
        if (Scene.Active != Scene.Main)
            Scene.Active.Unload();
        Scene.Open("test");
        loop = new GameLoop(clock);
        Graphics.DrawWith(new NullDrawer());
        camera = new SceneObject("camera").Add<Camera>();
    }

    protected static MeshRenderer Show(Mesh mesh, Transform? parent = null)
    {
        var renderer = new SceneObject("shown", parent).Add<MeshRenderer>();
        renderer.Mesh = mesh;
        if (parent == null)
            renderer.Transform.Position = new Vector3(0, 0, 10);
        return renderer;
    }

    /// <summary>
    /// Runs one frame of 0.1 s, refills the shared packet and returns just the solid draws of the
    /// first view.
    /// </summary>
    private protected DrawCall[] Read()
    {
        clock.Advance(0.1);
        loop.Step();
        Graphics.Collect(packet);
        return packet.Draws.ToArray()[packet.Views[0].Solid];
    }
}
