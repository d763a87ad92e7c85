using Veyra.Config;

namespace Veyra.Play.Phone.Music;

/// <summary>Plays the phone's music, also while the phone is put away. At the end of a track, the next one starts.</summary>
public sealed class MuiPhoneMusicTool : BaseManager<MuiPhoneMusicTool>
{
    const string Over = "PhoneMusicOver";

    MusicPlayer[] pieces = [];
    int at;

    /// <summary>Number of tracks that were started and haven't ended yet. A stopped track ends when it has faded out.</summary>
    int sounding;

    public static IReadOnlyList<MusicPlayer> Pieces => p_instance!.pieces;

    public static MusicPlayer Selected => p_instance!.pieces[p_instance.at];

    public static bool IsPlaying { get; private set; }

    public static bool IsPaused { get; private set; }

    /// <summary>Plays a track. If it is the selected one, it goes on.</summary>
    public static void Select(MusicPlayer piece)
    {
        var tool = p_instance!;
        if (piece != Selected)
            Stop();
        tool.at = Array.IndexOf(tool.pieces, piece);
        PlayMusic();
    }

    public static void PlayMusic()
    {
        if (IsPlaying)
            return;
        if (IsPaused)
            AudioManager.ResumeMusic(Selected.wwiseEventName);
        else
        {
            p_instance!.sounding++;
            AudioManager.PlayMusic(Selected.wwiseEventName, Over);
        }
        (IsPlaying, IsPaused) = (true, false);
        EventManager.SendEvent(PhoneEvents.PhoneMusicSwitch);
    }

    public static void PauseMusic()
    {
        AudioManager.PauseMusic(Selected.wwiseEventName);
        (IsPlaying, IsPaused) = (false, true);
        EventManager.SendEvent(PhoneEvents.PhoneMusicSwitch);
    }

    public static void NextMusic() => Step(1);

    public static void LastMusic() => Step(-1);

    /// <summary>Stops the music. Called when the player returns to the title screen or enters a match, where he has no phone.</summary>
    public static void ExitPlayer()
    {
        if (IsInstanced && (IsPlaying || IsPaused))
            Stop();
    }

    protected override Task OnInit()
    {
        pieces = [.. ConfigLoader.MusicPlayerMap.Values];
        // If the player has switched to another track, the end of the previous one is ignored.
        Listen(PhoneEvents.PhoneMusicOver, _ =>
        {
            if (--sounding == 0 && IsPlaying)
                Step(1);
        });
        Listen(ConnectionEvents.LogoutSuccess, ExitPlayer);
        Listen(PlaceEvents.SceneTypeUpdate, static _ =>
        {
            if (MuiPhoneTool.IsLeftBehind)
                ExitPlayer();
        });
        return Task.CompletedTask;
    }

    static void Step(int by)
    {
        var tool = p_instance!;
        var goesOn = IsPlaying;
        Stop();
        tool.at = (tool.at + by + tool.pieces.Length) % tool.pieces.Length;
        if (goesOn)
            PlayMusic();
        else
            EventManager.SendEvent(PhoneEvents.PhoneMusicSwitch);
    }

    static void Stop()
    {
        var wasHeard = IsPlaying || IsPaused;
        IsPlaying = IsPaused = false;
        if (wasHeard)
            AudioManager.StopMusic(Selected.wwiseEventName);
    }
}
