using Engine.Sound;
using Engine.Sound.Mixing;
using Veyra.Config;

namespace Veyra.Stage.Audio;

/// Which parts of the music are heard, and how loud the world is beside them, by what the player does.
static class MusicMood
{
    const string Group = "Music";

    /// The hours between which the city sleeps.
    const float Night = 22.5f, Morning = 5.5f;

    internal static void Update()
    {
        Mixer.SetState(Group, Now);
        // A cabin keeps out a part of what drives it.
        Mixer.SetState("Seat", DataManager.Vehicles.GetValueOrDefault(DataManager.Player?.PersonStatus?.DriveVehicleId ?? 0)
            ?.BaseInfo?.VehicleType is ConfigEnum.VehicleType.Airplane or ConfigEnum.VehicleType.Helicopter ? "Cabin" : "Open");
    }

    static string Now
    {
        get
        {
            if (!AmbientSoundManager.IsOn)
                return "Title";
            if (Mixer.GetState("Health") is "Low" || DataManager.Player?.WantedStatusData is { WantedStatusLevel: > 0 })
                return "Danger";
            if (DataManager.Player?.PersonStatus is { IsDriving: true })
                return "Drive";
            if (SoundRooms.Here is { IsOpen: false })
                return "Inside";
            return DayTimeManager.Hour is > Night or < Morning ? "Night" : "Walk";
        }
    }
}
