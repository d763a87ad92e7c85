using Engine.Sound;
using Engine.Sound.Mixing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Stage.Audio;

/// <summary>
/// Plays the background noise of the city. It depends on the place, the time, the weather, and the walls around the listener.
/// </summary>
public sealed class AmbientSoundManager : BaseManager<AmbientSoundManager>
{
    const string Zones = "Config/AmbientSound/AmbientSoundData.asset";

    /// <summary>Sound parameter: height of the listener in metres.</summary>
    const string Height = "Ear_Height";

    /// <summary>Sound parameter: share of outdoor sounds that reaches the listener.</summary>
    const string Outside = "Outside";

    /// <summary>Sound parameter: clearness of outdoor sounds.</summary>
    const string OutsideClearness = "Outside_Clearness";

    /// <summary>Seconds between two checks of the listener's surroundings.</summary>
    const float Pause = 0.25f;

    /// <summary>Intensity of a storm, from 0 to 1, from which it thunders.</summary>
    const float Storm = 0.2f;

    /// <summary>Maximum number of seconds between two thunderclaps.</summary>
    const float LongestCalm = 25;

    /// <summary>Animal calls by zone, with the maximum number of seconds between two calls.</summary>
    static readonly Dictionary<string, (string Sound, float Pause)> calls = new()
    {
        ["Park"] = ("Call_Bird", 8), ["Fields"] = ("Call_Bird", 14), ["SideStreet"] = ("Call_Bird", 40), ["Quay"] = ("Call_Gull", 18),
    };

    readonly Dictionary<string, string> soundOfTag = [];
    ZoningData zoning = new();
    string currentTag = "";
    float untilLook, untilCall, untilThunder = 5;

    /// <summary>Whether the ambient sound plays. It does while the player is in the city.</summary>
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
                MLog.Warning?.Log(LogModule.Audio + "AmbientSoundManager: more than one row for the zone " + row.tag);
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

    /// <summary>Switches to the sound of a zone. If the zone has no sound of its own, the previous one continues.</summary>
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
        PlayAround("Weather_Thunder", 100, 400, 1.5f);
    }

    /// <summary>Plays the next animal call after a random pause, at a random position.</summary>
    void Call(float deltaTime)
    {
        if ((untilCall -= deltaTime) > 0 || !calls.TryGetValue(currentTag, out var call))
            return;
        untilCall = call.Pause * (0.15f + 0.85f * Random.Shared.NextSingle());
        PlayAround(call.Sound, 10, 35, 0.3f);
    }

    /// <summary>Plays a sound in a random direction, above the listener and within the given distances in metres.</summary>
    static void PlayAround(string sound, float least, float most, float height)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * Random.Shared.NextSingle());
        AudioManager.Play3DAudioAtPos(sound,
            Sounds.ListenerPosition + new Vector3(sin, height, cos) * float.Lerp(least, most, Random.Shared.NextSingle()));
    }
}
