using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// The views of the city's loading screen: four places, each by day, at dusk and at night. To renew them, copy the pictures that this test
/// saves beside its own to content/UI/Pictures.
/// </summary>
public class LoadingViews : CityPicture
{
    static readonly (string Light, float Hour)[] lights = [("", 11), ("_Dusk", 18.4f), ("_Night", 22)];

    static readonly (string Name, Vector3 Eye, Vector3 Target)[] views =
    [
        ("Avenue", new(52.6f, 2.6f, -227.3f), new(50, 3.8f, -100)), ("Promenade", new(-120, 3.2f, -386), new(0, 3, -382)),
        ("Roofs", new(0, 60, 320), new(-60, 8, 200)), ("City", new(-190, 12, -760), new(130, 40, 0)),
    ];

    protected override (Vector3, Vector3) View => (views[0].Eye, views[0].Target);

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var (name, eye, target) in views)
        {
            LookFrom(eye, target);
            Stage.Pass(4);
            foreach (var (light, hour) in lights)
            {
                Graphics.Daylight = Daylight.At(hour);
                Stage.Pass(1);
                var picture = Graphics.Read();
                picture.Save(Path.Combine(FindRoot(), "artifacts/pictures", nameof(LoadingViews), $"{name}{light}.jpg"));
                moments.Add(picture.Resized(640, 360));
            }
        }
        return Sheet.Of(moments, lights.Length);
    }
}
