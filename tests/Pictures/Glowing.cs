/*
 * Compares three looks on the same night street. Build sets up eight houses with lit windows, and
 * Take puts one look at a time into the shared Graphics.Looks, lets the stage run briefly and
 * reads the picture.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>Lit windows at night in three versions: plain, with a glow around them, and with the blur of a failed mission.</summary>
public class Glowing : PictureTest
{
    protected override void Build()
    {
        Graphics.Daylight = Daylight.Night;
        ShowGround();
        LookFrom(new Vector3(0, 1.7f, -5), new Vector3(0, 1.6f, 4));
        for (var i = 0; i < 8; i++)
        {
            // Gives -1 and 1 in turn, so the houses stand in four pairs at z = -1, 4, 9 and 14.
            var side = i % 2 * 2 - 1;
            var place = new Vector3(side * 2.6f, 0, i / 2 * 5 - 1);
            Show(MeshBuilder.Box(new Vector3(1.6f, 5, 3.6f), Color32.Rgb(0xD98A66)), place + new Vector3(0, 2.5f, 0));
            // Two windows on each of two floors, on the wall that faces the street: half the
            // house's width of 1.6 m towards the middle.
            for (var window = 0; window < 4; window++)
                Show(MeshBuilder.Box(new Vector3(0.1f, 0.9f, 0.7f), Color32.Rgb(0xFFE2A8), SurfaceKind.Lamp),
                    place + new Vector3(-side * 0.8f, 1.6f + window / 2 * 1.7f, window % 2 * 1.5f - 0.75f));
        }
    }

    protected override Picture Take()
    {
        PictureLook[] looks = [new(), new() { Glow = 0.6f }, new() { Blur = 1, BlurFrom = 2, BlurTo = 12 }];
        var moments = new List<Picture>();
        foreach (var look in looks)
        {
            // Without this the looks would pile up.
            Graphics.Looks.Clear();
            Graphics.Looks.Add(new LookLayer(look));
            Stage.Run(0.2f);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        // The list is static and would otherwise change later pictures.
        Graphics.Looks.Clear();
        return Sheet.Of(moments, 3);
    }
}
