/*
 * Measures that a busy scene runs 300 frames without allocating managed memory on the test's
 * thread. The test fills a small stage with moving boxes, effects and an interface texture, runs
 * it warm, and then compares the thread's allocation counter before and after. What Run itself
 * does is counted as well, so its pixel buffer is made beforehand.
 */
using Xunit;

namespace PicturesTests;

public class SteadyFrames
{
    /// <summary>Ten seconds of moving things, smoke, a lamp, shadows and a changing interface.</summary>
    [Theory]
    [InlineData("Low")]
    [InlineData("High")]
    public void Three_hundred_frames_allocate_nothing(string preset)
    {
        Graphics.Quality = Quality.Presets.First(quality => quality.Name == preset);
        Stage.Open(320, 180);
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 2, -8);
        camera.Object.Add<Mover>();
        var mesh = new Mesh(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)));
        for (var i = 0; i < 100; i++)
        {
            var renderer = new SceneObject("box").Add<MeshRenderer>();
            renderer.Mesh = mesh;
            renderer.Palette = [Color32.Rgb(0x3F8F8C)];
            renderer.Transform.Position = new Vector3(i % 10 * 2 - 10, 0.5f, i / 10 * 2);
            // Of the 100 boxes, 34 move and 15 get a shadow controller of their own; 5 of them,
            // such as box 21, have both.
            if (i % 3 == 0)
                renderer.Object.Add<Mover>();
            if (i % 7 == 0)
                renderer.Object.Add<PerObjShadowRenderingController>();
        }
        new SceneObject("mirror").Add<MirrorCamera>().Transform.SetPose(new Vector3(0, 2, -5), Angles.ToRotation(new Vector3(0, 180, 0)));
        Graphics.Looks.Add(new LookLayer(new PictureLook { Glow = 0.5f, Blur = 0.5f }));
        new SceneObject("smoke").Add<Particles>();
        new SceneObject("lamp").Add<Lamp>();
        new SceneObject("clouds").Add<Clouds>();
        var panel = new Texture(64, 64);
        Graphics.Interface.Add(new InterfaceQuad(panel, new Vector4(0, 0, 64, 64), Matrix3x2.Identity));
        var pixels = new byte[16 * 16 * 4];

        // These frames let first-time work, such as growing buffers, happen before the count
        // starts.
        Run(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(300);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // A scene that draws nothing would also allocate nothing, so this makes sure that there
        // was work.
        Assert.True(Graphics.Counters.Draws > 5);

        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // The left edge runs from 0 to 47, so the 16 wide patch stays within the 64 wide
                // texture.
                panel.Write(i % 48, 0, 16, 16, pixels);
                ShallowWater.Stir(Vector3.Zero, 0.3f, 0.01f);
                Stage.Step();
            }
        }
    }

    sealed class Mover : Behaviour
    {
        protected override void Update() => Transform.Position += new Vector3(0, 0, Time.Delta * MathF.Sin((float)Time.Now));
    }
}
