/*
 * Takes the chosen role into the world in a fixed order: loading screen, request to enter the
 * game, request to enter the scene, loading, the player's body, and the report that loading is
 * finished. NetManager.userLogicData and NetManager.enterSceneRes carry what the server said from
 * one step to the next. Enter and Tell also serve other states: Shutdown calls Enter when the
 * server sends the scene again, and PlayEnterGame calls Tell for the last percents.
 */
using Engine;
using Veyra.Framework.Console;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.Monitoring;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.NetModule;
using Veyra.WorldScene;

namespace Veyra.Gameplay.Flow;

/// From the chosen role to a body that stands in the city.
[StandIn("coming back into a dungeon")]
public sealed class LoadScene : GameState
{
    /// The server may take so many seconds to say where he goes.
    const double LongestAnnouncement = 8;

    protected override async Task Work()
    {
        InputManager.EnterMode<DisableAllMode>();
        _ = await Here(UIManager.Open<LoadingNewPanel>()) ?? throw new FileNotFoundException("载入界面缺失 The loading screen LoadingNew can't be opened.");
        // Closed only once the loading screen is open, so that there is no gap between the two.
        await Here(UIManager.Close(PanelEnum.SplashScreen));
        // Frames may take long from here on, which is nobody's fault.
        HeartBeatManager.ClosePing();

        // HearWhereTo waits until this is no longer null. It must be emptied before the request
        // goes out, or a value from an earlier entry would end the wait at once.
        NetManager.userLogicData = null;
        UserRecords.UpdateUserLogicData(await Ask("请求进入游戏失败:", "EnterGameError", static () => NetCmd.EnterGame(new EnterGameReq { RoleId = RoleManager.Role!.AvatarId })));
        await Here(Tell(10));
        var isNew = await HearWhereTo();
        var scene = await Ask("请求进入场景失败:", "EnterCityReqError", () => isNew
            ? NetCmd.TmpFirstEnterScene(new EnterCityReq())
            : NetCmd.ReturnNowScene(new ReturnNowSceneReq()));
        // Stored before the next Tell, which from then on adds the id of this scene to its trace.
        NetManager.enterSceneRes = new Result<EnterSceneRes>(scene);
        // Has to come before DataManager.Player is read below, where a player is taken for
        // granted.
        Enter(scene);
        await Here(Tell(20));
        await Here(MuiPreload.Preload());

        var player = DataManager.Player!;
        await Here(GameWorld.Load(scene.SceneCfgId, player.Transform!.Position));
        await Here(Tell(70));
        await Here(PlayerManager.SpawnLocalPlayer(player));
        GameWorld.Follow(PlayerManager.PlayerTransform ?? throw new FileNotFoundException("角色模型缺失 The player's body can't be loaded."));
        await Here(Tell(85));
        // Sent only when the scene is loaded and the body stands in it. A SceneUnique of 0 in the
        // answer keeps the one that Enter has set.
        var finished = await Ask("请求场景加载失败:", "LoadingFinishError", static () => NetCmd.LoadingFinish(new LoadingFinishReq()));
        if (finished.SceneUnique != 0)
            DataManager.SetSceneUnique(finished.SceneUnique);
        Define.isGameInitialized = true;
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeScene, scene.SceneCfgId);
        LaunchManager.Fire("LoadSceneDone");
    }

    /// Whether to another scene than the one where he was.
    async Task<bool> HearWhereTo()
    {
        // Looks once per frame, as Tell returns in the next one. If the data is already there, the
        // loop doesn't run at all; if it is still null after 8 seconds, the state fails.
        for (var end = Time.UnscaledNow + LongestAnnouncement; NetManager.userLogicData == null; await Here(Tell(10)))
            if (Time.UnscaledNow > end)
                throw new IOException("等待服务器推送进入场景消息超时! The server doesn't say where you go.");
        return NetManager.userLogicData.SceneInfo!.TargetSceneInfo != null;
    }

    /// Takes over what the server says of the scene and of who enters it.
    internal static void Enter(EnterSceneRes scene)
    {
        // Checked before anything is changed, so a bad answer leaves the managers as they were.
        // Callers may rely on the position afterwards.
        if (scene.SelfInfo?.Transform?.Position == null || scene.SelfInfo.EntityId != scene.EntityId)
            throw new InvalidDataException("服务器没有说明位置 The server doesn't say where you are.");
        // Without a scene type, or in a scene that is no city, both traffic switches keep their
        // values.
        if (scene.SceneType is { } type)
        {
            SceneManager.SetSceneTypeProto(type);
            if (type.SceneType == SceneTypeEnumProto.City)
                Define.openTraffic = StreamingSceneManager.openTraffic = scene.IsOpenTraffic;
        }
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
        // A new table for each step, so SceneCfgId is in it only when there is a good answer to
        // take it from.
        NetManager.attributes = new() { ["Progress"] = $"{percent}" };
        if (NetManager.enterSceneRes is { } scene && scene.IsOk())
            NetManager.attributes["SceneCfgId"] = $"{scene.Data.SceneCfgId}";
        Trace.PostEvent("LoadingProgress", $"{DayTimeManager.GetServerTimeSeconds()}", NetManager.attributes);
        await Frame.Next();
    }
}
