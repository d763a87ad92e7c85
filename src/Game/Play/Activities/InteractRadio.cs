using Veyra.Config;
using Veyra.Play.Driving.Radio;
using Veyra.Stage.Audio.Emitters;

namespace Veyra.Play.Activities;

/// <summary>A radio at home. The player chooses its station on the same wheel as in a vehicle.</summary>
public sealed class InteractRadio : FSCHandler
{
    /// <summary>ID of the current station in the table AudioRadio, or 0 until the player has chosen one.</summary>
    public int Station { get; private set; }

    public override void OnStartSpecialInteract(PlayerController player)
    {
        RadioWheelPanel.Radio = this;
        UIManager.Open<RadioWheelPanel>().Forget();
    }

    /// <summary>Switches to another station.</summary>
    public void Play(int station)
    {
        if (!ConfigLoader.AudioRadioMap.TryGetValue(Station = station, out var row)
            || Object.GetInChildren<EmitterSound>() is not { } speaker)
            return;
        speaker.Deactivate(speaker.Object);
        AudioManager.SetSwitch("Station", row.radioSound, speaker.Object);
        speaker.Activate(speaker.Object);
    }
}
