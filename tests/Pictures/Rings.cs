using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// Rings around a person who wades through calm water: after one second, after three, and two seconds after he has stopped. They end at a
/// wall, behind which the water stays smooth.
/// </summary>
public class Rings : PictureTest
{
    protected override void Build()
    {
        Graphics.Daylight = Daylight.Golden;
        Show(new MeshBuilder().AddQuad(new Vector3(-60, 0, -60), new Vector3(-60, 0, 60), new Vector3(60, 0, 60), new Vector3(60, 0, -60),
            Color32.Rgb(0x3A7F95), new Surface(SurfaceKind.Water)).ToMesh(), material: Material.Water);
        LookFrom(new Vector3(0, 2.4f, -5), new Vector3(0, 0, 0.5f));
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        var wall = Show(MeshBuilder.Box(new Vector3(4, 0.5f, 0.3f), Color32.Rgb(0xC9B79C)), new Vector3(0, 0, 1.5f));
        wall.Transform.WorldAngles = new Vector3(0, 20, 0);
        var along = wall.Transform.Right;
        ShallowWater.Surround([new WaterObstacle(new Vector2(0, 1.5f), new Vector2(2, 0.15f), new Vector2(along.X, along.Z))]);
        var body = Show(MeshBuilder.Box(new Vector3(0.4f, 1.2f, 0.3f), Color32.Rgb(0xF0573F)), new Vector3(-2, 0.3f, 0));
        for (var frame = 0; frame < 150; frame++)
        {
            if (frame < 90)
            {
                body.Transform.Position += new Vector3(1.2f / 30, 0, 0);
                ShallowWater.Stir(body.Transform.Position with { Y = 0 }, 0.3f, MathF.Sin(frame / 30f * 2 * MathF.Tau) * 0.007f);
            }
            Stage.Step();
            if (frame is 30 or 89 or 149)
                moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}
