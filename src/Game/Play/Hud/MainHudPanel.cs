using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Hud;

/// What a mission shows while one plays it in the city: its live lines, messages and advice, and at the end what it was worth.
public sealed class MainHudPanel : UIPanel<MainHudView>, IMissionHud
{
    const string SettleTip = "ShowMissionSettleTip";

    HudMissionTargetWidget? _missionTargetWidget1, _missionTargetWidget2;
    HudGuideTipsWidget? _guideWidget;
    HudMessageTipsWidget? _messageWidget;

    public void ShowOperationGuide(string content)
    {
        if (_guideWidget is not { RootElement: { } root } guide)
            return;
        root.Style.Display = Display.Flex;
        guide.SetOperationGuide(content);
        guide.PlayShowMotion();
    }

    /// From somebody of the contact book.
    public void ShowMessageTip(int contactId, string message)
    {
        var contact = ConfigLoader.ContactMap.GetValueOrDefault(contactId);
        _messageWidget?.SetMessageInfo(new MessageTipInfo
            { senderName = contact?.name ?? "", senderIcon = contact?.profilePicture, message = message });
        AudioManager.PlayMessageSound();
    }

    public void UpdateMissionData(MissionUiPanelData data)
    {
        _missionTargetWidget1?.RefreshUI(data);
        _missionTargetWidget2?.RefreshUI(data);
    }

    public void ShowMissionData(List<MissionUiPanelData> data)
    {
        _missionTargetWidget1?.ShowUI(data);
        _missionTargetWidget2?.ShowUI(data);
    }

    public void HideMissionData(List<string> variableGuids)
    {
        _missionTargetWidget1?.ClearUI(variableGuids);
        _missionTargetWidget2?.ClearUI(variableGuids);
    }

    public void ShowMissionSettle(List<MissionUiPanelData> data) => MuiUtil.ShowCommonTips(new SettlementTipInfo
    {
        TipId = SettleTip, ShowTime = 10, title = data.FindLast(static line => line.UiShowType == MissionUiShowType.Title).TextContent,
        content = string.Join('\n', data.Select(static line => line.GenerateSettlement()).OfType<string>()),
    });

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        _missionTargetWidget1 = await Add<HudMissionTargetWidget>(View.missionTargetGroup);
        _missionTargetWidget2 = await Add<HudMissionTargetWidget>(View.missionTargetGroup);
        _missionTargetWidget2?.HudPosition = DisplayPosition.TopRightDown;
        _guideWidget = await Add<HudGuideTipsWidget>(View.guideTipsGroup);
        _guideWidget?.RootElement!.Style.Display = Display.None;
        _messageWidget = await Add<HudMessageTipsWidget>(View.messageTipGroup);
        Listen(MissionEvents.ClearCurMissionData, ClearCurMissionData);
        MissionManager.editorDataHandler.MainHud = this;
        if (MissionManager.editorDataHandler.CurShowData is { Count: > 0 } shown)
            ShowMissionData([.. shown.Values]);
    }

    protected override void OnUpdate(float deltaTime)
    {
        _missionTargetWidget1?.Update(deltaTime);
        _missionTargetWidget2?.Update(deltaTime);
        _guideWidget?.Update(deltaTime);
        _messageWidget?.Update(deltaTime);
    }

    protected override void OnClose()
    {
        if (MissionManager.editorDataHandler.MainHud == this)
            MissionManager.editorDataHandler.MainHud = null;
    }

    protected override void OnClear()
    {
        foreach (var widget in new UIWidget?[] { _missionTargetWidget1, _missionTargetWidget2, _guideWidget, _messageWidget })
            widget?.Clear();
    }

    static async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is { } root)
            group.Add(root);
        return widget;
    }

    void ClearCurMissionData()
    {
        _missionTargetWidget1?.ClearAll();
        _missionTargetWidget2?.ClearAll();
    }
}
