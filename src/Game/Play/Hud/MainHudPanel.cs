/*
 * Builds the mission HUD from widgets that OnOpen creates one after another, and passes mission
 * data on to them. Once its widgets exist, the panel registers itself as MainHud on the mission
 * data handler, and it gives up that place in OnClose. The widget fields stay null until OnOpen
 * has filled them, so calls that arrive earlier skip the widgets. In a match, OnOpen also fills
 * the waiting hall, whose widgets are kept in a list of their own.
 */
using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Play.Matches;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the current mission in the city: its goals, messages and advice, and the result at the end.</summary>
public sealed class MainHudPanel : UIPanel<MainHudView>, IMissionHud
{
    const string SettleTip = "ShowMissionSettleTip";

    /// <summary>
    /// Both widgets receive the same data in each call; here they differ only in the HudPosition
    /// that OnOpen gives the second one.
    /// </summary>
    HudMissionTargetWidget? missionTargetWidget1, missionTargetWidget2;
    readonly List<UIWidget> hall = [];
    HudGuideTipsWidget? guideWidget;
    HudMessageTipsWidget? messageWidget;

    public void ShowOperationGuide(string content)
    {
        // Needs both the widget and its root element; without either, the guide text is dropped.
        if (guideWidget is not { RootElement: { } root } guide)
            return;
        // OnOpen hides this root, so it has to be shown again before the motion plays.
        root.IsShown = true;
        guide.SetOperationGuide(content);
        guide.PlayShowMotion();
    }

    /// <summary>Shows a message from a contact.</summary>
    public void ShowMessageTip(int contactId, string message)
    {
        // An unknown contact id still gives a message, with an empty name and no picture.
        var contact = ConfigLoader.ContactMap.GetValueOrDefault(contactId);
        messageWidget?.SetMessageInfo(new MessageTipInfo
            { senderName = contact?.name ?? "", senderIcon = contact?.profilePicture, message = message });
        AudioManager.PlayMessageSound();
    }

    public void UpdateMissionData(MissionUiPanelData data)
    {
        missionTargetWidget1?.RefreshUI(data);
        missionTargetWidget2?.RefreshUI(data);
    }

    public void ShowMissionData(List<MissionUiPanelData> data)
    {
        missionTargetWidget1?.ShowUI(data);
        missionTargetWidget2?.ShowUI(data);
    }

    public void HideMissionData(List<string> variableGuids)
    {
        missionTargetWidget1?.ClearUI(variableGuids);
        missionTargetWidget2?.ClearUI(variableGuids);
    }

    /// <summary>
    /// The last line of type Title supplies the title. Lines whose settlement text is null are left
    /// out: "A", null, "B" become two rows, A and B.
    /// </summary>
    public void ShowMissionSettle(List<MissionUiPanelData> data) => MuiUtil.ShowCommonTips(new SettlementTipInfo
    {
        TipId = SettleTip, ShowTime = 10, title = data.FindLast(static line => line.UiShowType == MissionUiShowType.Title).TextContent,
        content = string.Join('\n', data.Select(static line => line.GenerateSettlement()).OfType<string>()),
    });

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        missionTargetWidget1 = await Add<HudMissionTargetWidget>(View.missionTargetGroup);
        missionTargetWidget2 = await Add<HudMissionTargetWidget>(View.missionTargetGroup);
        missionTargetWidget2?.HudPosition = DisplayPosition.TopRightDown;
        guideWidget = await Add<HudGuideTipsWidget>(View.guideTipsGroup);
        guideWidget?.RootElement!.IsShown = false;
        messageWidget = await Add<HudMessageTipsWidget>(View.messageTipGroup);
        Listen(MissionEvents.ClearCurMissionData, ClearCurMissionData);
        UIManager.Open<HudTipsPanel>().Forget();
        // Registering comes after the widgets are created, so calls through MainHud find them.
        // Mission data that is already current is then passed on once, unless the current mission
        // has a dungeonId other than 0.
        MissionManager.editorDataHandler.MainHud = this;
        // A race has a HUD of its own.
        if (MissionManager.curMissionCfg is not { dungeonId: not 0 }
            && MissionManager.editorDataHandler.CurShowData is { Count: > 0 } shown)
            ShowMissionData([.. shown.Values]);
        if (SceneManager.UniverseType == SceneTypeEnumProto.Match)
            await ShowHall();
    }

    protected override Task OnShow()
    {
        missionTargetWidget1?.PlayShowMotion();
        missionTargetWidget2?.PlayShowMotion();
        return Task.CompletedTask;
    }

    /// <summary>Shows the waiting hall of a match: the rules, the players and the countdown.</summary>
    async Task ShowHall()
    {
        View.matchingGroup.Parent!.IsShown = true;
        await AddWidget<AwatingMatchWidget>(View.matchingGroup, hall);
        await AddWidget<HudCountdownWidget>(View.countdownGroup, hall);
        var mission = ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId)?.gameCfgId ?? "";
        // HasView is tested after the await because the panel can lose its view while the
        // configuration loads.
        if (await EditorConfigManager.LoadConfig<MainMission>(mission) is { missionProperties: { } game } && HasView
            && await AddWidget<HudModeIntroListWidget>(View.modeIntroListGroup, hall) is { } rules)
            await rules.AddGuide(game.missionName, LocalizationManager.GetString(game.missionDescription));
    }

    protected override void OnUpdate(float deltaTime)
    {
        missionTargetWidget1?.Update(deltaTime);
        missionTargetWidget2?.Update(deltaTime);
        guideWidget?.Update(deltaTime);
        messageWidget?.Update(deltaTime);
    }

    protected override void OnClose()
    {
        UIManager.Close(PanelEnum.HudTips).Forget();
        // Another panel may have registered itself in the meantime; its entry must stay.
        if (MissionManager.editorDataHandler.MainHud == this)
            MissionManager.editorDataHandler.MainHud = null;
    }

    protected override void OnClear()
    {
        // These four were created through Add, which doesn't put them in the hall list, so they
        // are cleared one by one.
        foreach (var widget in new UIWidget?[] { missionTargetWidget1, missionTargetWidget2, guideWidget, messageWidget })
            widget?.Clear();
        MuiUtil.ClearWidgets(hall);
    }

    /// <summary>
    /// Returns null if no widget could be created, which is why callers use null-conditional
    /// access.
    /// </summary>
    static async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is { } root)
            group.Add(root);
        return widget;
    }

    void ClearCurMissionData()
    {
        missionTargetWidget1?.ClearAll();
        missionTargetWidget2?.ClearAll();
    }
}
