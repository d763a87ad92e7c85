using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>State from the chosen role to a character that stands in the scene where the player was last.</summary>
public sealed class LoadScene : SceneEntry
{
    /// <summary>Longest time in seconds to wait until the server names the scene.</summary>
    const double LongestAnnouncement = 8;

    protected override async Task Work()
    {
        DisableInput();
        _ = await Here(UIManager.Open<LoadingNewPanel>()) ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", PanelEnum.LoadingNew));
        await Here(UIManager.Close(PanelEnum.SplashScreen));
        // Loading causes long frames, which must not be reported as a bad connection.
        HeartBeatManager.ClosePing();

        while (!await EnterGame())
            NetCmd.LeaveNowScene(new LeaveNowSceneReq());
        var isNew = NetManager.userLogicData!.SceneInfo!.TargetSceneInfo != null;
        var scene = await Ask("请求进入场景失败", "EnterCityReqError", () => isNew
            ? NetCmd.TmpFirstEnterScene(new EnterCityReq())
            : NetCmd.ReturnNowScene(new ReturnNowSceneReq()));
        await Arrive(scene);
        await FinishLoading(scene);
        LaunchManager.Fire("LoadSceneDone");
    }

    /// <summary>Enters the game. Returns false if the player has a loot run that he doesn't want to rejoin.</summary>
    async Task<bool> EnterGame()
    {
        NetManager.userLogicData = null;
        UserRecords.UpdateUserLogicData(await Ask("请求进入游戏失败", "EnterGameError",
            static () => NetCmd.EnterGame(new EnterGameReq { RoleId = RoleManager.Role!.AvatarId })));
        await Here(Tell(10));
        for (var end = Time.UnscaledNow + LongestAnnouncement; NetManager.userLogicData == null; await Here(Tell(10)))
            if (Time.UnscaledNow > end)
                throw new IOException("#等待服务器推送进入场景消息超时");
        return NetManager.userLogicData.SceneInfo!.NowSceneInfo?.SceneType != SceneTypeEnumProto.Dungeon || await AskToRejoin();
    }

    /// <summary>
    /// Asks whether the player wants to rejoin the loot run. Keeps the connection alive meanwhile, because the server closes it after a
    /// minute of silence.
    /// </summary>
    async Task<bool> AskToRejoin()
    {
        HeartBeatManager.OpenPing();
        var isRejoining = await Here(Update.SplashPopUpsPanel.AskForChoice("行动未完成", NetManager.JoinGame, "重新加入", "放弃行动"));
        HeartBeatManager.ClosePing();
        return isRejoining;
    }
}
