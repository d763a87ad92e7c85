using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.HeartBeatModule;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using Veyra.Runtime.Tavro;
using Veyra.WorldScene;

namespace Veyra.Gameplay.Flow;

/// Takes the player from the title into the city, and back to the title when he leaves. Whatever fails on the way, he
/// reads what it was and can try again.
[StandIn("the version check, the making of a role, the entrance from the sky")]
public static class LaunchManager
{
    const string Tour = "City/Tour.prefab";
    const int City = 1;

    static TaskCompletionSource? leaving;

    /// Somewhere in the city, not at the title or on the way.
    public static bool IsPlaying => leaving != null;

    public static async Task Run()
    {
        await GameInitialize();
        while (true)
        {
            await WaitingLogin();
            var fault = await Enter();
            if (fault == null)
                await Play();
            else
                await SplashPopUpsPanel.Tell("没能进入城市 The city stays closed", fault, "返回 Back");
            await ClearWorld();
        }
    }

    /// Back to the title.
    public static void Leave() => leaving?.TrySetResult();

    /// A second call closes the question.
    public static async Task AskToLeave()
    {
        if (UIManager.TryGetPanel<SplashPopUpsPanel>(PanelEnum.SplashPopUps, out _))
        {
            await UIManager.Close(PanelEnum.SplashPopUps);
            return;
        }
        if (await Ask("休息一下 Take a break", "离开城市，回到标题？ Leave the city for the title?", "继续 Stay", "离开 Leave"))
            Leave();
    }

    /// In the city, where the mouse turns the view otherwise.
    static async Task<bool> Ask(string title, string message, string no, string yes)
    {
        InputManager.EnterMode<PopupMode>();
        CursorManager.ShowCursor();
        var answer = await SplashPopUpsPanel.Ask(title, message, no, yes);
        InputManager.ExitMode<PopupMode>();
        CursorManager.HideCursor();
        return answer;
    }

    static async Task GameInitialize()
    {
        Tags.AddFrom(typeof(UIManager).Assembly);
        ManagerCenter.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await NetManager.CreateInstance();
        await UIManager.CreateInstance();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await HeartBeatManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await LoginManager.CreateInstance();
        await SceneManager.CreateInstance();
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), PlayerManager.CreateInstance(), PedManager.CreateInstance());
        EventManager.Subscribe(EventId.LogoutSuccess, Leave);
        EventManager.Subscribe<EnterSceneRes>(EventId.EnterScene, OnReturned);
    }

    /// The city goes by behind the title until he is logged in and wants to go on.
    static async Task WaitingLogin()
    {
        var ride = await LoaderManager.InstantiateAsync(Tour);
        await SceneManager.Arrive(City, ride?.Transform.Position ?? Vector3.Zero);
        StreamingSceneManager.SetWorldColliderCenterTransform(ride?.Transform);
        InputManager.EnterMode<LoginMode>();
        CursorManager.ShowCursor();
        if (NetManager._isPushSystem)
            await SplashPopUpsPanel.Tell("已在别处登录 Logged in elsewhere", NetManager.PushAccount, "确定 OK");
        var panel = await UIManager.Open<SplashScreenPanel>() ?? throw new InvalidOperationException("There is no title screen: build the content.");
        await panel.WaitForPlayer();
        await UIManager.Open<LoadingNewPanel>();
        await UIManager.Close(PanelEnum.SplashScreen);
        ride.Alive()?.Destroy();
    }

    /// Null when he stands in the city.
    static async Task<string?> Enter()
    {
        try
        {
            NetManager._isPushSystem = NetManager._isActiveQuit = false;
            LoadingNewPanel.SetProgress(0.1f);
            if (await LoadRole() is not { } role)
                return "角色读取失败 Your role can't be read";
            LoadingNewPanel.SetProgress(0.25f);
            var logic = await NetCmd.EnterGame(new EnterGameReq { RoleId = role.AvatarId });
            if (!logic.IsOk())
                return logic.Error.msg;
            NetManager.userLogicData = logic.Data;
            var scene = logic.Data.SceneInfo?.TargetSceneInfo != null
                ? await NetCmd.TmpFirstEnterScene(new EnterCityReq())
                : await NetCmd.ReturnNowScene(new ReturnNowSceneReq());
            if (!scene.IsOk())
                return scene.Error.msg;
            return await LoadScene(scene.Data);
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "Entering the city");
            return exception.Message;
        }
    }

    /// The newest one. Who has none yet gets one.
    static async Task<Avatar?> LoadRole()
    {
        var roles = await NetCmd.UserAvatar(new UserAvatarReq());
        if (!roles.IsOk())
            return null;
        if (roles.Data.UserAvatar?.AvatarList.MaxBy(static avatar => avatar.AvatarId) is { } known)
            return known;
        // Somebody else may have the first names already.
        for (var attempt = 0; attempt < 5; attempt++)
        {
            var wanted = new Avatar { Name = $"Leo {Random.Shared.Next(100, 10_000)}", Gender = 1 };
            var made = await NetCmd.AvatarEdit(new AvatarEditReq { EditType = EditAvatarType.Create, Avatar = wanted });
            if (!made.IsOk())
                return null;
            if (made.Data is { Result: 0, Avatar: { } avatar })
                return avatar;
        }
        return null;
    }

    static async Task<string?> LoadScene(EnterSceneRes scene)
    {
        if (scene.SelfInfo is not { Transform.Position: { } position } self)
            return "服务器没有说明位置 The server doesn't say where you are";
        DayTimeManager.Set(scene.NowTime);
        var data = Framework.Lib.IData.Create<PlayerData>();
        data.InitData(self);
        LoadingNewPanel.SetProgress(0.4f);
        await SceneManager.Arrive(scene.SceneCfgId, data.Position);
        if (SceneManager.MainSceneCfgId == 0)
            return "城市文件缺失 The files of the city are missing";
        LoadingNewPanel.SetProgress(0.7f);
        await CameraManager.CreateInstance();
        await PlayerManager.SpawnLocalPlayer(data);
        if (PlayerManager.Controller == null)
            return "角色模型缺失 Your body can't be loaded";
        StreamingSceneManager.SetWorldColliderCenterTransform(PlayerManager.PlayerTransform);
        LoadingNewPanel.SetProgress(0.9f);
        var finished = await NetCmd.LoadingFinish(new LoadingFinishReq());
        if (!finished.IsOk())
            return finished.Error.msg;
        NetManager.InitHandlers(new GameServices());
        HeartBeatManager.OpenPing();
        await UIManager.Open<HudDefaultPanel>();
        LoadingNewPanel.SetProgress(1);
        return null;
    }

    static async Task Play()
    {
        leaving = new TaskCompletionSource();
        await UIManager.Close(PanelEnum.LoadingNew);
        InputManager.ExitMode<LoginMode>();
        CursorManager.ForceHideCursor();
        NetManager.AskPlayer = static message => Ask("连接断开 Connection lost", message, "取消 Cancel", "确定 OK");
        await leaving.Task;
        NetManager.AskPlayer = null;
        leaving = null;
    }

    static async Task ClearWorld()
    {
        NetManager._isActiveQuit = true;
        HeartBeatManager.ClosePing();
        NetManager.Close();
        PlayerManager.DespawnLocalPlayer();
        PedManager.ClearAll();
        ManagerCenter.Query<CameraManager>()?.Close();
        await UIManager.Close(PanelEnum.HudDefault);
        await UIManager.Close(PanelEnum.LoadingNew);
    }

    /// After a lost connection the server has him where he was last seen; he goes on from where he stands.
    static void OnReturned(EnterSceneRes scene)
    {
        DayTimeManager.Set(scene.NowTime);
        PedManager.ClearAll();
        NetManager.InitHandlers(new GameServices());
        NetCmd.LoadingFinish(new LoadingFinishReq(), null);
    }
}
