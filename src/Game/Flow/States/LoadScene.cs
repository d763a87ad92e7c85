using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// From the chosen role to a body that stands in the city.
[StandIn("coming back into a dungeon, and scenes that the server names later")]
public sealed class LoadScene : GameState
{
    protected override async Task Work()
    {
        InputManager.EnterMode<DisableAllMode>();
        _ = await Here(UIManager.Open<LoadingNewPanel>()) ?? throw new FileNotFoundException("载入界面缺失 The loading screen LoadingNew can't be opened.");
        await Here(UIManager.Close(PanelEnum.SplashScreen));
        // Frames may take long from here on, which is nobody's fault.
        HeartBeatManager.ClosePing();

        var logic = await Ask("请求进入游戏失败:", static () => NetCmd.EnterGame(new EnterGameReq { RoleId = RoleManager.Role!.AvatarId }));
        NetManager.userLogicData = logic;
        await Here(Tell(10));
        var scene = await Ask("请求进入场景失败:", () => logic.SceneInfo?.TargetSceneInfo != null
            ? NetCmd.TmpFirstEnterScene(new EnterCityReq())
            : NetCmd.ReturnNowScene(new ReturnNowSceneReq()));
        Enter(scene);
        await Here(Tell(20));
        await Here(MuiPreload.Preload());

        var player = DataManager.Player!;
        await Here(GameWorld.Load(player.Transform!.Position));
        await Here(Tell(70));
        await Here(PlayerManager.SpawnLocalPlayer(player));
        GameWorld.Follow(PlayerManager.PlayerTransform ?? throw new FileNotFoundException("角色模型缺失 The player's body can't be loaded."));
        await Here(Tell(85));
        // The first frame, which names all who are here, may come before the answer.
        NetManager.InitHandlers(new GameServices());
        await Ask("请求场景加载失败:", static () => NetCmd.LoadingFinish(new LoadingFinishReq()));
        LaunchManager.Fire("LoadSceneDone");
    }

    /// Takes over what the server says of the scene and of who enters it.
    internal static void Enter(EnterSceneRes scene)
    {
        if (scene.SelfInfo?.Transform?.Position == null)
            throw new InvalidDataException("服务器没有说明位置 The server doesn't say where you are.");
        DayTimeManager.ProcessNetData(scene.NowTime, scene.ServerStartStamp);
        DataManager.EnterScene(scene);
        DataManager.SetSceneUnique(scene.SceneUnique);
        MapManager.ReloadMap(scene.SceneCfgId);
        if (scene.UserData != null)
            UserRecords.UpdateUserData(scene.UserData);
    }

    /// Returns in the next frame, when the bar shows it: no frame has to bear the work of two steps.
    internal static async Task Tell(float percent)
    {
        EventManager.SendEvent(EventId.OnUpdateLoadingProgress, percent);
        await Frame.Next();
    }
}
