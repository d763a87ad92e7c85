/*
 * Takes 48 small pictures of one view, six weathers at eight hours each, and lays them out eight
 * to a row, so that a row is a weather and a column an hour.
 */
using PicturesTests.Walking;
using EnterSceneRes = Veyra.Protocol.EnterSceneRes;

namespace PicturesTests;

/// <summary>A street corner every three hours, in each weather.</summary>
public class Weathers : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(-169.4f, 2.4f, -227), new Vector3(-163, 4, -170));

    protected override Picture Take()
    {
        Show(WeatherProxy.CreateInstance());
        var moments = new List<Picture>();
        for (var weather = 1; weather <= 6; weather++)
            for (var hour = 0; hour < 24; hour += 3)
            {
                // Hour and weather are set before the event, and the stage runs on before the
                // frame is read, or the picture could still show the previous pair.
                WeatherTimeModule.SetTimeofDay(0, 0, hour, 1, 5, 2024, 1);
                WeatherProxy.ChangeWeather(weather);
                EventManager.SendEvent(PlaceEvents.EnterScene, new EnterSceneRes());
                Stage.Run(0.2f);
                moments.Add(Graphics.Read().Resized(480, 270));
            }
        return Sheet.Of(moments, 8);
    }

    static void Show(Task made)
    {
        Stage.Pass(made);
    }
}
