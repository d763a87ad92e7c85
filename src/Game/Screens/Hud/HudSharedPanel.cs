/*
 * Holds the widgets that stay on screen in every scene: hit marks, bottom bar, message feed,
 * attributes, quick menu and revival. The constructor registers the event handlers, but OnOpen
 * turns them on as its last step but one, when the widgets they write to exist, and OnClose turns
 * them off. OnUpdate passes the frame on to the widgets and then checks clicks and revival.
 * OnClear clears what OnOpen made.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// What all scenes show alike.
[StandIn("loot runs, where other keys work and teammates can be helped up")]
public sealed partial class HudSharedPanel : UIPanel
{
    readonly Subscribers subscribers = new();
    HudBottomBarWidget? _bottomBarWidget;
    DynamicInfoListWidget? _dynamicInfoListWidget;
    DynamicAttriWidget? _dynamicAttriWidget;

    public HudSharedPanel()
    {
        subscribers.Add(EventId.EnterGame, InGame);
        subscribers.Add(EventId.EnterDefault, InDefault);
        subscribers.Add<bool>(EventId.ShowOrHideAnnouncement, ShowOrHideAnnouncement);
        // The feed is looked up when the event comes, not when the handler is added, as it doesn't
        // exist yet in the constructor. A message without a feed is dropped.
        subscribers.Add<int>(EventId.ShowDynamicMessageWithId, id => _dynamicInfoListWidget?.AddMessage(id));
        subscribers.Add<int>(EventId.ShowDynamicContactMessage, id => _dynamicInfoListWidget?.AddContactMessage(id));
        subscribers.Add<string, int, float>(EventId.ShowDynamicMessage, (text, type, time) => _dynamicInfoListWidget?.AddDynamicMessage(text, type, time));
        subscribers.Add<bool>(EventId.CanPlayerClick, isCan => _isPlayerClickEnabled = isCan);
    }

    public override PanelEnum Name => PanelEnum.HudShared;

    public override Type ViewType => typeof(HudSharedView);

    HudSharedView View => (HudSharedView)_baseView!;

    protected override async Task OnOpen()
    {
        // These three don't depend on each other and load side by side. The ones below are awaited
        // in turn, which fixes the order of the feed and the attributes in the group they share.
        await Task.WhenAll(InitHitWidget(), InitBottomBarWidget(), UIManager.PreloadWidget(WidgetEnum.HudRoleNameWidget));
        _dynamicInfoListWidget = await Add<DynamicInfoListWidget>(View.dynamicInfoGroup);
        _dynamicAttriWidget = await Add<DynamicAttriWidget>(View.dynamicInfoGroup);
        // Its place matters: the widgets added so far let clicks through, while those added below
        // must still receive them.
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // These have buttons.
        _playerQuickMenuWidget = await Add<PlayerQuickMenuWidget>(View.playerQuickMenuGroup);
        _waitRevivalWidget = await Add<DyingProgressWidget>(View.dyingProgressGroup);
        _reviveBtnWidget = await Add<ReviveBtnWidget>(View.reviveBtnGroup);
        // The event isn't heard until the next line, so the present state is fetched once by hand.
        ShowOrHideAnnouncement(AnnouncementManager.IsOpen);
        subscribers.IsOn = true;
        PlayerManager.Controller?.GetComp<HitInfoComp>()?.RegisterHitInfoHandler(this);
    }

    protected override Task OnShow()
    {
        AnnouncementManager.InitAfterHudSharedPanel();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        subscribers.IsOn = false;
        // The counterpart of the registration in OnOpen; both do nothing without a controller or
        // its HitInfoComp.
        PlayerManager.Controller?.GetComp<HitInfoComp>()?.UnregisterHitInfoHandler(this);
    }

    protected override void OnClear()
    {
        // A slot may be null, for a widget that wasn't created, such as the bottom bar on other
        // platforms.
        foreach (var widget in new UIWidget?[] { _bottomBarWidget, _dynamicInfoListWidget, _dynamicAttriWidget, _playerQuickMenuWidget, _waitRevivalWidget, _reviveBtnWidget })
            widget?.Clear();
        ClearHitWidgets();
        MuiUtil.ClearWidgets(_roleNameWidgets);
    }

    protected override void OnUpdate(float deltaTime)
    {
        UpdateBeHitWidget(deltaTime);
        _dynamicInfoListWidget?.Update(deltaTime);
        _dynamicAttriWidget?.Update(deltaTime);
        CheckPlayerClick();
        UpdateRevival();
    }

    /// <summary>
    /// Creates a widget and hangs its root into the group. If none is created the result is null
    /// and the group stays as it was, so callers must expect null.
    /// </summary>
    static async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            group.Add(widget.RootElement!);
        return widget;
    }

    async Task InitBottomBarWidget()
    {
        // On other platforms the field stays null, and InGame and InDefault then do nothing.
        if (Define.platformType != EPlatformType.Standalone)
            return;
        _bottomBarWidget = await Add<HudBottomBarWidget>(View.bottomBarGroup);
        // Sets the default tips directly, since an EnterDefault sent before the handlers are on
        // would be missed.
        InDefault();
    }

    void InGame() => _bottomBarWidget?.Init(HudBottomBarWidget.HudBottomBarTipsType.InGame);

    void InDefault() => _bottomBarWidget?.Init(HudBottomBarWidget.HudBottomBarTipsType.Default);

    /// What comes meanwhile is there when the feed is shown again.
    void ShowOrHideAnnouncement(bool isShow)
    {
        if (_dynamicInfoListWidget?.RootElement is { } root)
            root.Style.Display = isShow ? Display.Flex : Display.None;
    }
}
