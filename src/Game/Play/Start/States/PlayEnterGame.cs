using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>State in which the player gets control: camera, input and HUD.</summary>
public sealed class PlayEnterGame : SceneEntry
{
    /// <summary>Seconds between the player's arrival in the city and the notification about unread mail.</summary>
    const float Look = 2;

    protected override async Task Work()
    {
        AudioManager.PlayEntranceSound();
        AudioManager.PlayMusic("Music_Play");
        AmbientSoundManager.IsOn = true;
        await HandOver();
        // Loading leaves many unused objects behind. The pause isn't noticed while the loading screen is visible.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        InputManager.ExitMode<LoginMode>();
        EnableInput();
        CursorManager.ForceHideCursor();
        // Up to here a lost connection leads back to the title. In the city the client reconnects automatically.
        NetManager.isActiveQuit = false;
        if (!NetManager.IsConnected)
            throw new IOException(NetManager.IsLost);
        LaunchManager.Fire("PlayEnterGameFinished");
        HeartBeatManager.OpenPing();
        // The server may have named another scene in the meantime. Its loading has begun then, behind the same loading screen.
        if (LaunchManager.GetCurrentState() is SwitchScene)
            return;
        // The player first sees the city from above.
        var entrance = TeleportToPointManager.TeleportView();
        await UIManager.Close(PanelEnum.LoadingNew);
        await entrance;
        await Frame.Delay(Look);
        RedDotManager.TellOfLetter();
    }
}
