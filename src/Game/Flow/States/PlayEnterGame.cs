using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Hands the city over to the player: view, controls, what he sees over it.
public sealed class PlayEnterGame : GameState
{
    protected override async Task Work()
    {
        AudioManager.PlayEntranceSound();
        AudioManager.PlayMusic("Music_Play");
        AmbientSoundManager.IsOn = true;
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, false, true);
        await Here(LoadScene.Tell(95));
        await Here(MuiPanelOpenTool.OpenPanelWhenEnterGamePlay());
        var player = DataManager.Player!.BaseInfo;
        NetCmd.TeamInfoUpdate(new TeamInfoUpdateReq { RoleId = player?.RoleId ?? 0, AccountId = player?.Id ?? 0 });
        await Here(LoadScene.Tell(100));

        InputManager.ExitMode<LoginMode>();
        InputManager.ExitMode<DisableAllMode>();
        CursorManager.ForceHideCursor();
        // Until here a lost connection ends the way. In the city it comes back by itself.
        NetManager._isActiveQuit = false;
        if (!NetManager.IsConnected)
            throw new IOException(NetManager.IsLost);
        LaunchManager.Fire("PlayEnterGameFinished");
        HeartBeatManager.OpenPing();
        // The first that he sees is the city from above.
        var entrance = TeleportToPointManager.TeleportView();
        await UIManager.Close(PanelEnum.LoadingNew);
        await entrance;
    }
}
