using Xunit;

namespace PicturesTests;

/// <summary>The sea at noon, at dusk and at night, from a swimmer's eyes and from above the quay.</summary>
public class Swimmer : CityPicture
{
    static readonly Daylight[] hours = [Daylight.Noon, Daylight.At(18.7f), Daylight.Night];

    static readonly (Vector3 Eye, Vector3 Target)[] eyes =
        [(new(-60, -1.15f, -432), new(-30, -0.6f, -380)), (new(-60, 7, -452), new(-30, -2, -385))];

    protected override (Vector3, Vector3) View => eyes[0];

    /// <summary>Puts all six views on one sheet.</summary>
    protected override Picture Take()
    {
        const int width = 640, height = 360;
        var pixels = new byte[width * height * 4 * 6];
        var whole = new Picture(width * 3, height * 2, pixels);
        for (var i = 0; i < 6; i++)
        {
            Graphics.Daylight = hours[i % 3];
            LookFrom(eyes[i / 3].Eye, eyes[i / 3].Target);
            Stage.Run(0.3f);
            var part = Graphics.Read().Resized(width, height);
            AssertSmooth(part, isFromAbove: i >= 3);
            for (var y = 0; y < height; y++)
                part.Pixels.AsSpan(y * width * 4, width * 4).CopyTo(pixels.AsSpan(((i / 3 * height + y) * 3 + i % 3) * width * 4));
        }
        return whole;
    }

    /// <summary>Asserts that neighbouring pixels of the water look nearly alike, except for glints and lamps.</summary>
    static void AssertSmooth(Picture picture, bool isFromAbove)
    {
        var hard = 0;
        var all = 0;
        for (var y = picture.Height * 3 / 5; y < picture.Height - 1; y++)
            for (var x = 0; x < picture.Width - 1; x++)
            {
                var at = (y * picture.Width + x) * 4 + 1;
                all++;
                if (Math.Abs(picture.Pixels[at] - picture.Pixels[at + 4]) > 20
                    || Math.Abs(picture.Pixels[at] - picture.Pixels[at + picture.Width * 4]) > 20)
                    hard++;
            }
        Assert.True(hard < all * 0.01,
            $"{hard * 100f / all:0.0} % of the water has hard edges, {(isFromAbove ? "from above" : "from close by")}.");
    }
}
