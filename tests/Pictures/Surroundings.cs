/*
 * Shows three shiny balls between four coloured walls, twice on one sheet. Build sets up the scene
 * once, and Take changes only the quality, first without probes and then with them.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>Glass, metal and paint among coloured walls. They reflect the sky at first, and then the things around them.</summary>
public class Surroundings : PictureTest
{
    protected override void Build()
    {
        ShowGround(color: 0x6B6E7A);
        LookFrom(new Vector3(0, 1.7f, -3.2f), new Vector3(0, 1, 0));
        (Vector3, int)[] walls = [(new(8, 0, 0), 0xF0573F), (new(-8, 0, 0), 0x3F8F8C), (new(0, 0, -9), 0xE6B85C), (new(0, 0, 9), 0xF6ECD9)];
        // Walls in front and behind have x = 0 and stretch along x, the others along z. Raised by
        // 3, half their height, they stand on the ground.
        foreach (var (place, color) in walls)
            Show(MeshBuilder.Box(new Vector3(place.X == 0 ? 10 : 1, 6, place.X == 0 ? 1 : 10), Color32.Rgb(color)),
                place + new Vector3(0, 3, 0));
        (SurfaceKind, int)[] balls = [(SurfaceKind.Metal, 0xFFFFFF), (SurfaceKind.Glass, 0x36505F), (SurfaceKind.Paint, 0x3A6079)];
        for (var i = 0; i < balls.Length; i++)
            Show(new MeshBuilder().AddBall(new Vector3(i * 1.3f - 1.3f, 1, 0), new Vector3(0.55f), Color32.Rgb(balls[i].Item2),
                new Surface(balls[i].Item1), 40).ToMesh());
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var probes in new[] { false, true })
        {
            Graphics.Quality = Quality.High with { RenderScale = 1, Probes = probes };
            // With probes, more time passes before the picture, so that they can take in the
            // surroundings.
            Stage.Pass(probes ? 2.4f : 0.3f);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 2);
    }
}
