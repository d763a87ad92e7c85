using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Radio;

/// The radio of the vehicle that the player sits in. What its record says plays, from where the station is by the city's clock: so all who
/// sit there hear the same.
public sealed class RadioManager : BaseManager<RadioManager>
{
    /// Seconds after he has sat down.
    const float Pause = 0.5f;

    AudioRadio? station;
    float seatedFor;

    /// Null while none plays.
    public static AudioRadio? Station => p_instance?.station;

    /// For all who sit in it, as soon as the server knows.
    public static void Choose(int station) => NetCmd.ChangeVehicleAudio(new ChangeVehicleAudioReq { AudioId = station });

    /// Behind the last one comes the first.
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
