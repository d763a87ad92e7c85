using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// The effects on a finished picture: none, less colour with dark corners, shifted hues, a bulge, its opposite, and half of one effect over
/// another.
/// </summary>
public class Looks : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(92, 4.6f, 40), new Vector3(62, 2, 66));

    protected override Picture Take()
    {
        PictureLook[][] looks =
        [
            [], [new PictureLook { Saturation = 0.2f, Vignette = 0.8f }], [new PictureLook { Hue = 120 }], [new PictureLook { Bend = 1 }],
            [new PictureLook { Bend = -1 }], [new PictureLook { Tint = new Vector3(1.2f, 0.8f, 0.5f) }, new PictureLook { Saturation = 0 }],
        ];
        Stage.Pass(1);
        var moments = new List<Picture>();
        foreach (var some in looks)
        {
            Graphics.Looks.Clear();
            foreach (var look in some)
                Graphics.Looks.Add(new LookLayer(look) { Weight = some.Length > 1 ? 0.5f : 1 });
            Stage.Run(0.1f);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}
