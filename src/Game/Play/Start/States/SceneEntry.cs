using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>Base class for states in which the player enters a scene, from the title or from another scene.</summary>
public abstract class SceneEntry : GameState
{
    /// <summary>Owner of the input mode that disables everything while a scene loads. All states that load one share it.</summary>
    static readonly object loading = new();

    /// <summary>Reason why the player isn't in the scene that he wanted. It is shown as soon as he can play again.</summary>
    internal static string? Refusal { get; set; }

    /// <summary>Loads the scene. If its files are missing, the player returns to the city.</summary>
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

    /// <summary>Asks the server to return the player to the city. Returns the scene that it names.</summary>
    protected async Task<EnterSceneRes> GiveUp(string why)
    {
        Refusal = why;
        NetCmd.LeaveNowScene(new LeaveNowSceneReq());
        return await Ask("请求进入场景失败", "EnterCityReqError", static () => NetCmd.ReturnNowScene(new ReturnNowSceneReq()));
    }

    internal static SceneTypeEnumProto KindOf(EnterSceneRes scene) => scene.SceneType?.SceneType ?? SceneTypeEnumProto.City;

    protected static void DisableInput() => InputManager.EnterMode<DisableAllMode>(loading);

    protected static void EnableInput() => InputManager.ExitModes(loading);

    /// <summary>Sets the camera on the player and opens the HUD.</summary>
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

    /// <summary>Tells the server that the scene is loaded. From now on the player sees others and is seen by them.</summary>
    protected async Task FinishLoading(EnterSceneRes scene)
    {
        var finished = await Ask("请求场景加载失败", "LoadingFinishError", static () => NetCmd.LoadingFinish(new LoadingFinishReq()));
        if (finished.SceneUnique != 0)
            DataManager.SetSceneUnique(finished.SceneUnique);
        Define.isGameInitialized = true;
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeScene, scene.SceneCfgId);
    }

    /// <summary>Reads the server's description of the scene and of the player. Throws if the position is missing.</summary>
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

    /// <summary>Reports the progress and continues in the next frame, so that no frame does the work of two steps.</summary>
    protected internal static async Task Tell(float percent)
    {
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, percent);
        NetManager.attributes = new() { ["Progress"] = $"{percent}" };
        if (NetManager.enterSceneRes is { } scene && scene.IsOk())
            NetManager.attributes["SceneCfgId"] = $"{scene.Data.SceneCfgId}";
        var progress = LaunchManager.GetCurrentState() is SwitchScene ? "DungeonLoadingProgress" : "LoadingProgress";
        Trace.PostEvent(progress, $"{DayTimeManager.GetServerTimeSeconds()}", NetManager.attributes);
        await Frame.Next();
    }

    async Task Load(EnterSceneRes scene)
    {
        // Remove the data that a failed attempt to enter a scene may have left.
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
        GameWorld.Follow(PlayerManager.PlayerTransform ?? throw new IOException("#角色模型缺失"));
        await Here(Tell(85));
    }
}
