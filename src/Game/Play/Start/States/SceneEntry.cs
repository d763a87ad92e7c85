using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// From what the server says of a scene to a player who stands in it, whether he comes from the title or from elsewhere.
public abstract class SceneEntry : GameState
{
    /// Why he is not where he should be. He reads it as soon as he sees where he is.
    internal static string? Refusal { get; set; }

    /// Where he can't be, he isn't: he goes back to the city.
    protected async Task Arrive(EnterSceneRes scene)
    {
        try
        {
            await Load(scene);
        }
        catch (FileNotFoundException fault) when (KindOf(scene) != SceneTypeEnumProto.City)
        {
            MLog.Exception(fault, $"Scene {scene.SceneCfgId}");
            await Load(await GiveUp(fault.Message));
        }
    }

    /// The server takes him back to the city, and says where he is there.
    protected async Task<EnterSceneRes> GiveUp(string why)
    {
        Refusal = why;
        NetCmd.LeaveNowScene(new LeaveNowSceneReq());
        return await Ask("请求进入场景失败", "EnterCityReqError", static () => NetCmd.ReturnNowScene(new ReturnNowSceneReq()));
    }

    protected static SceneTypeEnumProto KindOf(EnterSceneRes scene) => scene.SceneType?.SceneType ?? SceneTypeEnumProto.City;

    /// What he sees of himself, and over it.
    protected async Task HandOver()
    {
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, false, true);
        await Here(Tell(95));
        await Here(MuiPanelOpenTool.OpenPanelWhenEnterGamePlay());
        var player = DataManager.Player!.BaseInfo;
        Trace.SetRoleInfo(player?.Name ?? "");
        NetCmd.TeamInfoUpdate(new TeamInfoUpdateReq { RoleId = player?.RoleId ?? 0, AccountId = player?.Id ?? 0 });
        await Here(Tell(100));
    }

    /// From now on the server lets him see and be seen.
    protected async Task FinishLoading(EnterSceneRes scene)
    {
        var finished = await Ask("请求场景加载失败", "LoadingFinishError", static () => NetCmd.LoadingFinish(new LoadingFinishReq()));
        if (finished.SceneUnique != 0)
            DataManager.SetSceneUnique(finished.SceneUnique);
        Define.isGameInitialized = true;
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeScene, scene.SceneCfgId);
    }

    /// Takes over what the server says of the scene and of who enters it.
    internal static void Enter(EnterSceneRes scene)
    {
        if (scene.SelfInfo?.Transform?.Position == null || scene.SelfInfo.EntityId != scene.EntityId)
            throw new InvalidDataException("#服务器没有说明位置");
        NetManager.enterSceneRes = new Result<EnterSceneRes>(scene);
        if (scene.SceneType is { } type)
        {
            SceneManager.SetSceneTypeProto(type);
            SceneManager.DungeonId = type.DungeonInfo?.DungeonId ?? 0;
            if (type.SceneType == SceneTypeEnumProto.City)
                Define.openTraffic = StreamingSceneManager.openTraffic = scene.IsOpenTraffic;
        }
        EventManager.SendEvent(PlaceEvents.EnterScene, scene);
        DataManager.EnterScene(scene);
        DataManager.SetSceneUnique(scene.SceneUnique);
        MapManager.ReloadMap(scene.SceneCfgId);
        if (scene.UserData != null)
            UserRecords.UpdateUserData(scene.UserData);
    }

    /// Returns in the next frame, when the bar shows it: no frame has to bear the work of two steps.
    protected internal static async Task Tell(float percent)
    {
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, percent);
        NetManager.attributes = new() { ["Progress"] = $"{percent}" };
        if (NetManager.enterSceneRes is { } scene && scene.IsOk())
            NetManager.attributes["SceneCfgId"] = $"{scene.Data.SceneCfgId}";
        Trace.PostEvent(LaunchManager.GetCurrentState() is SwitchScene ? "DungeonLoadingProgress" : "LoadingProgress", $"{DayTimeManager.GetServerTimeSeconds()}", NetManager.attributes);
        await Frame.Next();
    }

    async Task Load(EnterSceneRes scene)
    {
        // Nothing is left of an attempt that has failed.
        DataManager.ClearAll();
        DataManager.RemoveMainPlayer();
        Enter(scene);
        await Here(Tell(20));
        await Here(ConfigPreloader.PreloadConfigs());
        await Here(MuiPreload.Preload());
        var player = DataManager.Player!;
        var percent = 20f;
        await Here(GameWorld.Load(scene.SceneCfgId, player.Transform!.Position, KindOf(scene), () =>
            EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, percent = MathF.Min(percent + 1, 69))));
        await Here(Tell(70));
        await Here(PlayerManager.SpawnLocalPlayer(player));
        // With the body come its keys.
        InputManager.EnterMode<DisableAllMode>();
        GameWorld.Follow(PlayerManager.PlayerTransform ?? throw new IOException("#角色模型缺失"));
        await Here(Tell(85));
    }
}
