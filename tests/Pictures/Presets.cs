/*
 * Take goes through the presets and, within each, through the moments, so the sheet gets one row
 * for each preset and one column for each moment. Time, weather and the event of entering the
 * scene are set anew for each picture.
 */
using PicturesTests.Walking;
using EnterSceneRes = Veyra.Protocol.EnterSceneRes;

namespace PicturesTests;

/// <summary>The same street at each preset: in the afternoon, in the evening, at night, and at night in the rain.</summary>
public class Presets : CityPicture
{
    static readonly (int Hour, int Weather)[] moments = [(15, 1), (19, 1), (21, 1), (21, 3)];

    protected override (Vector3, Vector3) View => (new Vector3(263.6f, 2.3f, 85), new Vector3(265, 3.4f, 160));

    protected override Picture Take()
    {
        var weather = WeatherProxy.CreateInstance();
        Stage.Pass(weather);
        var shown = new List<Picture>();
        foreach (var quality in Quality.Presets)
        {
            // Caps the render scale: 1.5 becomes 1, while 0.7 stays as it is.
            Graphics.Quality = quality with { RenderScale = MathF.Min(quality.RenderScale, 1) };
            foreach (var (hour, type) in moments)
            {
                WeatherTimeModule.SetTimeofDay(0, 0, hour, 1, 5, 2024, 1);
                WeatherProxy.ChangeWeather(type);
                EventManager.SendEvent(PlaceEvents.EnterScene, new EnterSceneRes());
                // Presets with probes get a longer pass before their picture is read.
                Stage.Pass(quality.Probes ? 2.5f : 0.3f);
                shown.Add(Graphics.Read().Resized(960, 540));
            }
        }
        return Sheet.Of(shown, moments.Length);
    }
}
