using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>The title screen: the player logs in and continues into the city, which is shown in the background.</summary>
public sealed class SplashScreenPanel : UIPanel<SplashScreenView>
{
    internal const string Tour = "City/Tour.prefab";

    const string Closed = "服务器维护中";

    /// <summary>
    /// Longest time in seconds for which the login waits for shaders. The others are compiled while the player reads the title.
    /// </summary>
    const double LongestWarmup = 3;

    /// <summary>Handlers for the store's objections to the player, which can arrive at any time and log him out.</summary>
    static readonly Dictionary<Event, Action> storeNews = new()
    {
        [StartEvents.ComplianceStatus] = static () =>
        TellFromStore("适龄提示", "根据防沉迷政策，您因年龄限制无法进入游戏。", Veyra.Play.Start.Update.SplashPopUpsPanel.Quit).Forget(),
        [StartEvents.NetworkException] = static () => TellFromStore("网络异常", "网络异常，请检查网络连接后重试。").Forget(),
        [StartEvents.IdentityInvalid] = static () => TellFromStore("身份信息无效", "请您检查您的身份信息，并重新登录。").Forget(),
    };

    readonly List<UIWidget> widgets = [];
    SceneObject? ride;
    bool isLoggedIn, isWarming;

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        // Load the title's scene in the background, so that the splash screen above it keeps moving.
        ride = await LoaderManager.InstantiateAsync(Tour);
        await Frame.Next();
        await Task.WhenAll(Place<AgeTipWidget>(View.ageTipGroup), Place<TapTapLoginWidget>(View.tapTapLoginGroup),
            Place<Tap2ContinueWidget>(View.tap2ContinueGroup), Place<FuntionBarWidget>(View.funtionBarGroup),
            Place<VersionNumberWidget>(View.verGroup), Place<ApprovalDocWidget>(View.approvalDocGroup));
        if (ServerList.IsOffered)
        {
            await Place<ServerNameWidget>(View.serverNameGroup);
            await Place<ChooseSeverWidget>(View.serverGroup);
        }
        if (Define.platformType == EPlatformType.Mobile)
            await Place<SplashMobileTipWidget>(View.mobileTipGroup);
        ShowLogin();
        Listen(StartEvents.LoginSuccess, OnLoginSuccess);
        Listen(ConnectionEvents.LogoutSuccess, OnLogoutSuccess);
        Listen(StartEvents.ServerMaintenance, OnServerMaintenance);
        foreach (var (name, tell) in storeNews)
            Listen(name, tell);
        CursorManager.ShowCursor();
    }

    protected override async Task OnShow()
    {
        LaunchManager.OverCallback?.Invoke().Forget();
        if (!ShaderVariantCollectionManager.isWarmup)
            await WarmShaders();
        await ReadNews();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var widget in widgets)
            widget.Update(deltaTime);
    }

    protected override void OnClose()
    {
        CursorManager.HideCursor();
        ride.Alive()?.Destroy();
    }

    protected override void OnClear()
    {
        foreach (var widget in widgets)
            widget.Clear();
    }

    void OnLoginSuccess()
    {
        isLoggedIn = true;
        ShowLogin();
    }

    void OnLogoutSuccess()
    {
        isLoggedIn = false;
        ShowLogin();
    }

    static void OnServerMaintenance(string reason) => SplashPopUpsPanel.Tell("系统提示", reason, "确认").Forget();

    static async Task TellFromStore(string title, string reason, Action? then = null)
    {
        EventManager.SendEvent(ConnectionEvents.LogoutSuccess);
        await SplashPopUpsPanel.Tell(title, reason, "确认");
        then?.Invoke();
    }

    void ShowLogin()
    {
        View.tapTapLoginGroup.IsShown = !isLoggedIn && !isWarming;
        View.updateDownloadingGroup.IsShown = !isLoggedIn;
        View.serverGroup.IsShown = View.serverDisplayButton.IsShown = ServerList.IsOffered && !isLoggedIn;
        View.tap2ContinueGroup.IsShown = View.funtionBarGroup.IsShown = isLoggedIn;
    }

    async Task WarmShaders()
    {
        if (await UIManager.CreateWidget<UpdateDownloadingWidget>() is not { RootElement: { } root } widget)
        {
            ShaderVariantCollectionManager.StartWarmup().Forget();
            return;
        }
        View.updateDownloadingGroup.Add(root);
        isWarming = true;
        ShowLogin();
        EventManager.SendEvent(StartEvents.SetUpdateDownloadingInfoTitle, "#正在准备着色器");
        var warmup = ShaderVariantCollectionManager.StartWarmup();
        if (await Task.WhenAny(warmup, Pause()) == warmup)
            await warmup;
        else
            warmup.Forget();
        widget.Clear();
        if (!isOpen)
            return;
        View.updateDownloadingGroup.Remove(root);
        // A saved login may have been renewed in the meantime.
        isWarming = false;
        ShowLogin();

        static async Task Pause() => await Frame.DelayUnscaled(LongestWarmup);
    }

    /// <summary>
    /// Shows the news. While the service is closed the player can only retry or quit. A player who has already continued isn't called back.
    /// </summary>
    async Task ReadNews()
    {
        try
        {
            var news = await SplashAnnouncementPanel.QueryAnnouncement();
            while (isOpen && news.CloseNotice is { game_close: true } closed)
            {
                // Ask with the popup of the update screens, because no other message can replace it.
                if (!await Veyra.Play.Start.Update.SplashPopUpsPanel.Ask("系统提示", closed.msg is { Length: > 0 } reason ? reason : Closed,
                    "重试", "退出"))
                    Veyra.Play.Start.Update.SplashPopUpsPanel.Quit();
                news = await SplashAnnouncementPanel.QueryAnnouncement();
                // A login that was refused in the meantime may have opened a message with the same reason. Close it.
                await UIManager.Close(PanelEnum.SplashPopUps);
            }
            if (isOpen && news.Content is { Length: > 0 })
                await UIManager.Open<SplashAnnouncementPanel>();
        }
        catch (IOException fault)
        {
            // If the service can't be reached, the login fails as well and shows the reason.
            MLog.Warning?.Log(LogModule.SplashScreen + "The news can't be read: " + fault.Message);
        }
    }

    async Task Place<T>(Element group) where T : UIWidget, new()
    {
        if (await UIManager.CreateWidget<T>() is not { RootElement: { } root } widget)
            return;
        group.Add(root);
        widgets.Add(widget);
    }
}
