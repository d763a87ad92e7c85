/*
 * Builds a railing and a ball as one mesh and reads the same view four times, with one change
 * before each later reading: the shadow controller, night with a lamp, then the lamp's shadow.
 * Changes are never undone, so their order decides what each picture shows, and both night
 * pictures still have the controller.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// A railing and a ball on the ground, without and with an exact shadow of their own. Below, the same at night under a lamp without and
/// with shadows.
/// </summary>
public class CrispShadows : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        Camera.FieldOfView = 34;
        LookFrom(new Vector3(-0.6f, 2.2f, 2.6f), new Vector3(-0.15f, 0.4f, 0.2f));
    }

    protected override Picture Take()
    {
        Graphics.Quality = Quality.High with { RenderScale = 1, Probes = false };
        var thing = new SceneObject("railing");
        var bars = new MeshBuilder().AddBox(new Vector3(0, 1, 0), new Vector3(1.5f, 0.05f, 0.05f), Color32.Rgb(0x3A3F4B))
            .AddBall(new Vector3(0, 1.25f, 0), new Vector3(0.22f), Color32.Rgb(0xF0573F));
        // Eleven bars, 0.14 apart, run from -0.7 to 0.7 and stay centred under the rail.
        for (var i = 0; i < 11; i++)
            bars.AddBox(new Vector3(-0.7f + i * 0.14f, 0.5f, 0), new Vector3(0.025f, 1, 0.025f), Color32.Rgb(0x3A3F4B));
        var renderer = thing.Add<MeshRenderer>();
        renderer.Mesh = new Mesh(bars.ToMesh());
        Stage.Pass(0.5f);
        var usual = Graphics.Read();
        thing.Add<PerObjShadowRenderingController>();
        Stage.Pass(1);
        var exact = Graphics.Read();
        Graphics.Daylight = Daylight.Night;
        var lamp = new SceneObject("lamp").Add<Lamp>();
        lamp.Transform.Position = new Vector3(1.5f, 4, -1);
        (lamp.Strength, lamp.Range) = (4, 9);
        Stage.Pass(0.5f);
        var under = Graphics.Read();
        lamp.HasShadow = true;
        Stage.Pass(0.5f);
        // The fourth picture is read only here, after the lamp's shadow had half a second to
        // appear. Two columns put the day pair above the night pair.
        return Sheet.Of([.. new[] { usual, exact, under, Graphics.Read() }.Select(static picture => picture.Resized(640, 360))], 2);
    }
}
