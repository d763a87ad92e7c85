using Engine.Assets;
using Engine.Sound;

namespace Veyra.Play.Start.Update;

/// <summary>Music of the update screens: an intro, and then a loop.</summary>
sealed class SplashMusic
{
    const string Folder = "Update/SplashScreen/Music_Update_";

    /// <summary>Seconds at the end of the intro during which it only fades away. The loop already starts there.</summary>
    const float Ringing = 3;

    /// <summary>Seconds in which the music fades out before that of the title.</summary>
    const float Farewell = 2;

    readonly List<AssetHandle> handles = [];
    PlayingSound opening, loop;
    bool isGone;

    internal async Task Play()
    {
        var settings = new SoundSettings { Volume = await Task.Run(UserSettingManager.ReadMusicVolume) };
        var (first, second) = (await Load("Intro"), await Load("Loop"));
        if (isGone || first == null || second == null)
            return;
        opening = Sounds.Play(first, settings);
        for (var start = Time.UnscaledNow; Time.UnscaledNow - start < first.Duration - Ringing && !isGone;)
            await Frame.Next();
        if (!isGone)
            loop = Sounds.Play(second, settings with { IsLooping = true });
    }

    internal void End()
    {
        isGone = true;
        opening.Stop(Farewell);
        loop.Stop(Farewell);
        foreach (var handle in handles)
            handle.Release();
    }

    /// <summary>Loads a piece. Returns null if it doesn't exist; then there is no music.</summary>
    async Task<SoundClip?> Load(string name)
    {
        var address = $"{Folder}{name}.sound";
        if (!AssetStore.With(address).Has(address))
            return null;
        var handle = AssetStore.With(address).Load(address);
        handles.Add(handle);
        await handle;
        return handle.Status == AssetStatus.Succeed ? handle.Get<SoundClip>() : null;
    }
}
