using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Radio;

/// <summary>
/// Plays the radio of the player's vehicle. The station is part of the vehicle's data, and its programme follows the game time, so that all
/// passengers hear the same.
/// </summary>
public sealed class RadioManager : BaseManager<RadioManager>
{
    /// <summary>Seconds between sitting down and the start of the radio.</summary>
    const float Pause = 0.5f;

    AudioRadio? station;
    float seatedFor;

    /// <summary>The current station, or null if the radio is off.</summary>
    public static AudioRadio? Station => p_instance?.station;

    /// <summary>Changes the station for everybody in the vehicle.</summary>
    public static void Choose(int station) => NetCmd.ChangeVehicleAudio(new ChangeVehicleAudioReq { AudioId = station });

    /// <summary>Switches to the next station. The first one follows the last.</summary>
    public static void ChooseNext()
    {
        if (Station is { } known)
            Choose(ConfigLoader.AudioRadioMap.ContainsKey(known.id + 1) ? known.id + 1 : ConfigLoader.AudioRadioMap.Keys.Min());
    }

    protected override void OnUpdate(float deltaTime)
    {
        var vehicle = DrivenVehicle.Find();
        seatedFor = vehicle is { CurrentHealth: > 0 } ? seatedFor + deltaTime : 0;
        var wanted = seatedFor > Pause && vehicle?.Data?.VehicleStatus is { } status
            ? ConfigLoader.AudioRadioMap.GetValueOrDefault(status.AudioRadioCfgId) : null;
        if (wanted == station)
            return;
        if (station != null)
            AudioManager.Stop2DAudio(station.radioSound);
        if (wanted != null)
            AudioManager.PlayRadio(wanted.radioSound, wanted.duration);
        if (station != null && wanted != null)
            AudioManager.PlayRadioSwitchSound();
        station = wanted;
        if (wanted != null && vehicle!.Driver != PlayerManager.Controller.Alive())
            HudRadioDisplayPanel.Show(wanted).Forget();
    }
}
