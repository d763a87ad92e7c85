using Engine.Sound;
using Engine.Sound.Mixing;
using Veyra.Config;

namespace Veyra.Stage.Audio;

/// <summary>Selects the parts of the music that are played, and the volume of the surroundings, by what the player does.</summary>
static class MusicMood
{
    const string Group = "Music";

    /// <summary>Hour at which the calm music of the night begins.</summary>
    const float Night = 22.5f;

    /// <summary>Hour at which the calm music of the night ends.</summary>
    const float Morning = 5.5f;

    internal static void Update()
    {
        Mixer.SetState(Group, Now);
        // Aircraft cabins muffle the noise of the engine.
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
