using Engine.Assets;
using Engine.Sound;

namespace Veyra.Play.Start.Update;

/// An opening that leads over into a piece without an end.
sealed class SplashMusic
{
    const string Folder = "Update/SplashScreen/Music_Update_";

    /// Seconds at its end in which the opening only rings on.
    const float Ringing = 3;

    /// Seconds in which it makes room for the music of the title.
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

    /// Null where there is none: then nothing is heard.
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
