using Engine;
using Engine.Sound;
using Veyra.Framework.Core;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.WeatherModule.Sky;

namespace Veyra.Gameplay.Manager;

/// The noise of the city, which sleeps at night, the wind, which blows harder above the roofs, and the rain.
public sealed class AmbientSoundManager : BaseManager<AmbientSoundManager>
{
    const float Roofs = 30;

    readonly SoundGroup city = new("City"), wind = new("Wind"), rain = new("Rain");
    PlayingSound cityNoise, windNoise, rainNoise;

    /// From the first step in the city until the last.
    public static bool IsOn { get; set; }

    protected override Task OnInit()
    {
        Begin().Forget();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var loudness = AudioManager.GroupOf(VolumeType.SoundEffect).Volume;
        LineSound.Group.Volume = loudness;
        if (!IsOn)
            loudness = 0;
        var height = Math.Clamp(Sounds.ListenerPosition.Y / Roofs, 0, 1);
        var share = Math.Min(deltaTime, 1);
        city.Volume = float.Lerp(city.Volume, loudness * Wakefulness(DayTimeManager.Hour) * (1 - 0.4f * height), share);
        wind.Volume = float.Lerp(wind.Volume, loudness * (0.5f + 0.9f * height), share);
        rain.Volume = float.Lerp(rain.Volume, loudness * WeatherProxy.Rain, share);
    }

    protected override void OnShutdown()
    {
        cityNoise.Stop(1);
        windNoise.Stop(1);
        rainNoise.Stop(1);
    }

    /// Least at three in the morning.
    static float Wakefulness(float hour) => 0.7f - 0.3f * MathF.Cos((hour - 3) / 24 * MathF.Tau);

    async Task Begin()
    {
        city.Volume = wind.Volume = rain.Volume = 0;
        cityNoise = await AudioManager.PlayLoop("Ambient_City", city);
        windNoise = await AudioManager.PlayLoop("Ambient_Wind", wind);
        rainNoise = await AudioManager.PlayLoop("Ambient_Rain", rain);
    }
}
