using PicturesTests.Walking;
using Veyra.Framework.Manager;
using EnterSceneRes = Veyra.NetModule.EnterSceneRes;
using Veyra.WeatherModule.Sky;

namespace PicturesTests;

/// A street in each weather, by day and at night.
public class Weathers : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(-169.4f, 2.4f, -227), new Vector3(-163, 4, -170));

    protected override Picture Take()
    {
        Show(WeatherProxy.CreateInstance());
        var moments = new List<Picture>();
        foreach (var hour in (int[])[13, 22])
            for (var weather = 1; weather <= 4; weather++)
            {
                WeatherTimeModule.SetTimeofDay(0, 0, hour, 1);
                WeatherProxy.ChangeWeather(weather);
                EventManager.SendEvent(EventId.EnterScene, new EnterSceneRes());
                Stage.Run(0.2f);
                moments.Add(Graphics.Read().Resized(640, 360));
            }
        return Sheet.Of(moments, 4);
    }

    static void Show(Task made)
    {
        while (!made.IsCompleted)
            Stage.Step();
        made.GetAwaiter().GetResult();
    }
}
