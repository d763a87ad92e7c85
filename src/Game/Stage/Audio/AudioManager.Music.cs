/*
 * Starts, pauses and stops music, and gives interface controls their sounds. Everything that
 * starts a sound here goes through Post, directly or by way of Play2DAudio, and Post ignores null
 * or empty names and calls made before the manager exists. CurrentMusic is only a record of the
 * name last passed to PlayMusic, so it can be set although nothing was played.
 */
using Engine.Interface;
using Engine.Sound.Mixing;
using Veyra.Config;

namespace Veyra.Stage.Audio;

public sealed partial class AudioManager
{
    /// <summary>Name of the event that started the current music.</summary>
    public static string CurrentMusic { get; private set; } = "";

    /// <summary>Plays music until another piece starts. An empty name stops it.</summary>
    public static void PlayMusic(string musicName, string eventId = "")
    {
        CurrentMusic = musicName;
        // Post drops empty names, so silence has to be requested with an event of its own.
        Post(musicName.Length == 0 ? "Music_Stop" : musicName, null, eventId);
    }

    public static void PauseMusic(string musicName) => Mixer.Pause(musicName);

    public static void ResumeMusic(string musicName) => Mixer.Resume(musicName);

    public static void StopMusic(string musicName)
    {
        // Stopping a piece that has already been replaced must not erase the name of its
        // successor.
        if (musicName == CurrentMusic)
            CurrentMusic = "";
        Stop(musicName, null, UsualFade);
    }

    /// <summary>Assigns sounds to buttons, sliders and other controls. Controls without an ID use the table row with an empty ID.</summary>
    public static void BindControls()
    {
        InputManager.PlaySound = static name => Play2DAudio(name);
        MButton.PlaySoundAction = static id => Play2DAudio(ConfigBuilder.buttonSound.GetValueOrDefault(id)?.clickSound);
        MToggle.PlaySound = static isOn => Play2DAudio(isOn ? "UI_Toggle_On" : "UI_Toggle_Off");
        // Removing the handler before adding it keeps a repeated call of BindControls from playing
        // two ticks per notch; the plain assignments simply replace the old delegate.
        ScrollView.PassedNotch -= Tick;
        ScrollView.PassedNotch += Tick;
        Pointers.Entered -= Hover;
        Pointers.Entered += Hover;
        MSlider.PlaySoundAction = static id => Play2DAudio(ConfigBuilder.sliderSound.GetValueOrDefault(id)?.slideSound);
        MDropdown.PlayShowSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.dropSound);
        MDropdown.PlayClickSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.clickSound);
        MDropdown.PlayHideSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.closeSound);
    }

    static void Tick() => Play2DAudio("UI_Scroll");

    /// <summary>Plays the hover sound, unless the control is disabled.</summary>
    static void Hover(Element element)
    {
        if (!element.IsEnabled)
            return;
        if (element is MButton button)
            Play2DAudio(ConfigBuilder.buttonSound.GetValueOrDefault(button.buttonId)?.hoverSound);
        else if (element is MDropdown || element.HasClass(MDropdown.MenuItemUssName))
            Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault((element as MDropdown)?.DropdownId ?? "")?.hoverSound);
    }

    public static void PlayEntranceSound()
    {
        Play2DAudio(RowOf(ConfigLoader.AudioUIMap)?.uI_Loading_Cloud);
        // Bypasses PlayMusic, so CurrentMusic keeps its value.
        Play2DAudio(RowOf(ConfigLoader.AudioTempMap)?.wildDefaultMusic);
    }
}
