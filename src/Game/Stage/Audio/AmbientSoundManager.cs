using Engine.Sound;
using Engine.Sound.Mixing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Stage.Audio;

/// The city's own noise: by the place, the hour, the weather and what is between the ear and the street.
public sealed class AmbientSoundManager : BaseManager<AmbientSoundManager>
{
    const string Zones = "Config/AmbientSound/AmbientSoundData.asset";

    /// How high the ear is, in metres, and how much of what is out of doors comes to it, and how clear.
    const string Height = "Ear_Height", Outside = "Outside", OutsideClearness = "Outside_Clearness";

    /// Seconds between two looks at the place.
    const float Pause = 0.25f;

    /// From here on, of 1, a storm thunders. The seconds between two of them, at most.
    const float Storm = 0.2f, LongestCalm = 25;

    /// What calls in a zone, and the seconds between two calls, at most.
    static readonly Dictionary<string, (string Sound, float Pause)> calls = new()
    {
        ["Park"] = ("Call_Bird", 8), ["Fields"] = ("Call_Bird", 14), ["SideStreet"] = ("Call_Bird", 40), ["Quay"] = ("Call_Gull", 18),
    };

    readonly Dictionary<string, string> soundOfTag = [];
    ZoningData zoning = new();
    string currentTag = "";
    float untilLook, untilCall, untilThunder = 5;

    /// From the first step in the city until the last.
    public static bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                AudioManager.InitEnvironmentSound();
            else
            {
                AudioManager.StopEnvironmentSound();
                p_instance?.Enter("");
            }
        }
    }

    protected override async Task OnInit()
    {
        Listen(SceneCmd.ActionPlayAudioNotify, static sound => AudioManager.Play2DAudio(sound.AudioName));
        LineSound.Group = Mixer.GroupOf("Shore");
        foreach (var row in ConfigLoader.AmbientSoundMap.Values)
            if (!soundOfTag.TryAdd(row.tag, row.sondName))
                MLog.Warning?.Log(LogModule.Audio + "AmbientSoundManager: two rows for the zone " + row.tag);
        zoning = await LoaderManager.LoadAssetAsync<ZoningData>(Zones) ?? zoning;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsOn)
            return;
        Mixer.SetParameter(Height, Sounds.ListenerPosition.Y);
        Mixer.SetParameter(Outside, SoundRooms.Outside.Volume);
        Mixer.SetParameter(OutsideClearness, SoundRooms.Outside.Clearness);
        var weather = WeatherProxy.Now;
        AudioManager.OnChangeWeather(weather.Wind, weather.Rain, weather.Hail, weather.Snow, weather.Thunder);
        Thunder(deltaTime);
        Call(deltaTime);
        untilLook -= deltaTime;
        if (untilLook > 0)
            return;
        untilLook = Pause;
        foreach (var zone in zoning.zones)
            if (zone.Contains(Sounds.ListenerPosition))
            {
                Enter(zone.zoneName);
                return;
            }
    }

    protected override void OnShutdown() => IsOn = false;

    /// A zone without a sound of its own changes nothing. Neither does the land between them.
    void Enter(string tag)
    {
        if (tag == currentTag || tag.Length > 0 && !soundOfTag.ContainsKey(tag))
            return;
        if (soundOfTag.TryGetValue(currentTag, out var old))
            AudioManager.StopAmbientSound(old);
        currentTag = tag;
        if (soundOfTag.TryGetValue(tag, out var sound))
            AudioManager.PlayAmbientSound(sound);
    }

    void Thunder(float deltaTime)
    {
        var strength = Mixer.GetParameter("rtpc_Weather_Thunder");
        if (strength < Storm || (untilThunder -= deltaTime) > 0)
            return;
        untilThunder = LongestCalm * (1.2f - strength) * (0.4f + 0.6f * Random.Shared.NextSingle());
        PlayAround("Weather_Thunder", 100, 400, 0.6f);
    }

    /// Never at the same place twice, nor after the same pause.
    void Call(float deltaTime)
    {
        if ((untilCall -= deltaTime) > 0 || !calls.TryGetValue(currentTag, out var call))
            return;
        untilCall = call.Pause * (0.15f + 0.85f * Random.Shared.NextSingle());
        PlayAround(call.Sound, 10, 35, 0.3f);
    }

    /// Somewhere between so many metres from the ear, and above it.
    static void PlayAround(string sound, float least, float most, float height)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * Random.Shared.NextSingle());
        AudioManager.Play3DAudioAtPos(sound,
            Sounds.ListenerPosition + new Vector3(sin, height, cos) * float.Lerp(least, most, Random.Shared.NextSingle()));
    }
}
