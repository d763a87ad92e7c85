using Veyra.Protocol;

namespace Veyra.Play.Start;

/// Hands the city over to the player: view, controls, what he sees over it.
public sealed class PlayEnterGame : SceneEntry
{
    /// Seconds in which he looks around before anybody speaks to him.
    const float Look = 2;

    protected override async Task Work()
    {
        AudioManager.PlayEntranceSound();
        AudioManager.PlayMusic("Music_Play");
        AmbientSoundManager.IsOn = true;
        await HandOver();
        // Loading has left many objects behind. While the loading screen stands, nobody notices that they are cleared away.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        InputManager.ExitMode<LoginMode>();
        InputManager.ExitMode<DisableAllMode>();
        CursorManager.ForceHideCursor();
        // Until here a lost connection ends the way. In the city it comes back by itself.
        NetManager.isActiveQuit = false;
        if (!NetManager.IsConnected)
            throw new IOException(NetManager.IsLost);
        LaunchManager.Fire("PlayEnterGameFinished");
        HeartBeatManager.OpenPing();
        // The first that he sees is the city from above.
        var entrance = TeleportToPointManager.TeleportView();
        await UIManager.Close(PanelEnum.LoadingNew);
        await entrance;
        await Frame.Delay(Look);
        RedDotManager.TellOfLetter();
    }
}
