using Engine;
using Engine.Sound;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Manager;

public static partial class AudioManager
{
    /// In seconds.
    const float MusicFade = 3;

    static PlayingSound music;
    static string musicName = "";

    /// Goes on until another piece begins. An empty name ends it.
    public static void PlayMusic(string name)
    {
        if (name == musicName)
            return;
        musicName = name;
        music.Stop(MusicFade);
        if (name.Length > 0 && !Sounds.IsSilent)
            Start(name).Forget();
    }

    /// Heard as it is, from nowhere: interface and news.
    public static void Play2DAudio(string audioName)
    {
        if (!Sounds.IsSilent && audioName.Length > 0)
            Play(audioName).Forget();
    }

    public static void PlayEntranceSound() => Play2DAudio(ConfigLoader.AudioUIMap.GetValueOrDefault(1)?.uI_Loading_Cloud ?? "");

    /// Buttons, sliders and lists answer as the tables say; what has no id of its own sounds like the row without one.
    public static void BindControls()
    {
        MButton.PlaySoundAction = static id => Play2DAudio(ConfigBuilder.buttonSound.GetValueOrDefault(id)?.clickSound ?? "");
        MSlider.PlaySoundAction = static id => Play2DAudio(ConfigBuilder.sliderSound.GetValueOrDefault(id)?.slideSound ?? "");
        MDropdown.PlayShowSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.dropSound ?? "");
        MDropdown.PlayClickSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.clickSound ?? "");
        MDropdown.PlayHideSound = static id => Play2DAudio(ConfigBuilder.dropdownSound.GetValueOrDefault(id)?.closeSound ?? "");
        Prepare([.. ConfigBuilder.buttonSound.Values.Select(static row => row.clickSound), "UI_Money"]).Forget();
    }

    /// Without an end, as loud as the group. Silent when there is no such sound.
    internal static async Task<PlayingSound> PlayLoop(string name, SoundGroup group)
    {
        var clips = Sounds.IsSilent ? [] : await Find(name);
        return clips.Length > 0 ? Sounds.Play(clips[0], new SoundSettings { IsLooping = true, Group = group }) : default;
    }

    static async Task Start(string name)
    {
        await Find(name);
        // Another piece may have been wanted meanwhile.
        if (name == musicName)
            music = await PlayLoop(name, GroupOf(VolumeType.Background));
    }

    static async Task Play(string name)
    {
        var clips = await Find(name);
        if (clips.Length > 0)
            Sounds.Play(clips[0], new SoundSettings { Group = GroupOf(VolumeType.SoundEffect) });
    }
}
