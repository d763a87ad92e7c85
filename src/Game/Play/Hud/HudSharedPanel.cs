using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>The part of the HUD that all scenes have in common.</summary>
public sealed partial class HudSharedPanel : UIPanel<HudSharedView>
{
    HitMarks? hits;
    bool isInVehicle;

    /// <summary>State whose keys are shown; null if the player isn't in one that lasts until a key ends it.</summary>
    FsmState<PlayerController>? stay;

    HudBottomBarWidget? bottomBarWidget;
    DynamicInfoListWidget? dynamicInfoListWidget;
    DynamicAttriWidget? dynamicAttriWidget;

    static FsmState<PlayerController>? State => PlayerManager.Controller.Alive()?.FsmComp.CurrentState;

    static bool IsInVehicle => State is VehicleStateBase;

    static FsmState<PlayerController>? Stay => HudBottomBarWidget.IsStay(State) ? State : null;

    protected override async Task OnOpen()
    {
        hits = new HitMarks(View.hudHitGroup);
        await Task.WhenAll(hits.Load(), InitBottomBarWidget(), UIManager.PreloadWidget(WidgetEnum.HudRoleNameWidget));
        dynamicInfoListWidget = await Add<DynamicInfoListWidget>(View.dynamicInfoGroup);
        dynamicAttriWidget = await Add<DynamicAttriWidget>(View.dynamicInfoGroup);
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // The following widgets have buttons, so they are created after the line that disables clicks.
        playerQuickMenuWidget = await Add<PlayerQuickMenuWidget>(View.playerQuickMenuGroup);
        waitRevivalWidget = await Add<DyingProgressWidget>(View.dyingProgressGroup);
        reviveBtnWidget = await Add<ReviveBtnWidget>(View.reviveBtnGroup);
        ShowOrHideAnnouncement(AnnouncementManager.IsOpen);
        ListenInput(InputEventId.OpenPhone, OpenPhoneOrMenu);
        Listen(HudEvents.EnterDefault, ShowKeys);
        Listen(PlayerEvents.PlayerStateChanged, _ =>
        {
            if (isInVehicle != IsInVehicle || stay != Stay)
                ShowKeys();
        });
        Listen(HudEvents.ShowOrHideAnnouncement, ShowOrHideAnnouncement);
        Listen(HudEvents.ShowDynamicMessageWithId, id => dynamicInfoListWidget?.AddMessage(id));
        Listen(HudEvents.ShowDynamicContactMessage, id => dynamicInfoListWidget?.AddContactMessage(id));
        Listen(HudEvents.ShowDynamicMessage,
            (text, type, time) => dynamicInfoListWidget?.AddDynamicMessage(text, type, time));
        Listen(NpcEvents.ShowBubbleTip, ShowMood);
        Listen(HudEvents.CanPlayerClick, isCan => isPlayerClickEnabled = isCan);
        Listen(SocialEvents.OpenPedQuickMenu, OpenMenuBeside);
        hits.Listen();
        InputManager.PlayerControls.UIOperation.OpenGM.Performed += OpenConsole;
    }

    protected override Task OnShow()
    {
        AnnouncementManager.InitAfterHudSharedPanel();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.PlayerControls.UIOperation.OpenGM.Performed -= OpenConsole;
        hits?.StopListening();
    }

    protected override void OnClear()
    {
        foreach (var widget in new UIWidget?[]
            { bottomBarWidget, dynamicInfoListWidget, dynamicAttriWidget, playerQuickMenuWidget, waitRevivalWidget, reviveBtnWidget })
            widget?.Clear();
        hits?.Clear();
        moods.Clear();
        MuiUtil.ClearWidgets(roleNameWidgets);
    }

    protected override void OnUpdate(float deltaTime)
    {
        hits?.Update(deltaTime);
        dynamicInfoListWidget?.Update(deltaTime);
        dynamicAttriWidget?.Update(deltaTime);
        CheckPlayerClick();
        UpdateRevival();
    }

    static async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget != null)
            group.Add(widget.RootElement!);
        return widget;
    }

    async Task InitBottomBarWidget()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        bottomBarWidget = await Add<HudBottomBarWidget>(View.bottomBarGroup);
        ShowKeys();
    }

    /// <summary>Opens the phone. Where the player can't use it, the same key opens the menu.</summary>
    static void OpenPhoneOrMenu()
    {
        if (MuiPhoneTool.CanOpen)
            MuiPhoneTool.Toggle();
        else
            UIManager.Open<SettingsPopUpPanel>().Forget();
    }

    static void OpenConsole(InputAction key) => GameMasterPanel.OpenWhereAllowed().Forget();

    /// <summary>
    /// Shows the keys for the scene and for what the player does. In a match and in a vehicle, Escape opens the menu instead of the phone.
    /// </summary>
    void ShowKeys()
    {
        (isInVehicle, stay) = (IsInVehicle, Stay);
        bottomBarWidget?.Init(isInVehicle ? HudBottomBarWidget.HudBottomBarTipsType.Vehciel
            : SceneManager.UniverseType is Protocol.SceneTypeEnumProto.Dungeon or Protocol.SceneTypeEnumProto.Match
            ? HudBottomBarWidget.HudBottomBarTipsType.InGame : HudBottomBarWidget.HudBottomBarTipsType.Default, stay);
    }

    /// <summary>Shows or hides the feed. Messages that arrive while it is hidden are still added.</summary>
    void ShowOrHideAnnouncement(bool isShow)
    {
        if (dynamicInfoListWidget?.RootElement is { } root)
            root.IsShown = isShow;
    }
}
