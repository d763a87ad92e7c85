using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// The hills behind the last street: from its kerb, from their foot, and from the top back over the city, by day and in the evening.
/// </summary>
public class HillsBeyond : CityPicture
{
    static readonly (Vector3 Eye, Vector3 Target, Daylight Light)[] views =
    [
        (new(60, 2, 505), new(90, 30, 900), Daylight.Noon), (new(60, 12, 640), new(-120, 60, 980), Daylight.Golden),
        (new(120, 125, 940), new(0, 20, 0), Daylight.Golden), (new(980, 5, -368), new(1400, 45, -330), Daylight.Noon),
    ];

    protected override (Vector3, Vector3) View => (views[0].Eye, views[0].Target);

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var (eye, target, light) in views)
        {
            Graphics.Daylight = light;
            LookFrom(eye, target);
            Stage.Pass(4);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 2);
    }
}
