/*
 * Shows the player's name, gender and level, and a small menu with the switch for passive mode.
 * OnCreate fills the view from DataManager.Player and listens to two data objects, which it keeps
 * so that OnClear can stop listening on the same ones. Level and passive mode are refreshed by
 * their signals. A press on the switch only asks the server; the label follows when the wanted
 * status reports a change.
 */
using Engine;
using Engine.Input;
using Engine.Interface;
using Veyra.Framework.Lib;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using static Veyra.Localization.LocalizationManager;

namespace Veyra.Gameplay.Modules.UI;

/// Who the player is, how far he has come, and whether he can be attacked.
[StandIn("the team")]
public sealed class HudPlayerInfoWidget : UIWidget
{
    WantedStatusData? _wantedStatus;
    StatisticsData? _statistics;

    public override WidgetEnum Name => WidgetEnum.HudPlayerInfoWidget;

    public override Type ViewType => typeof(HudPlayerInfoWidgetView);

    HudPlayerInfoWidgetView View => (HudPlayerInfoWidgetView)_baseView!;

    protected override Task OnCreate()
    {
        foreach (var later in new[] { View.leaderGroup, View.readyGroup, View.unreadyGroup, View.interactGroup, View.leaveButton })
            later.Style.Display = Display.None;
        View.detailButton.onClick += OnClickDetailButton;
        View.passiveModeButton.onClick += OnClickPassiveModeButton;
        // The buttons are bound before this, so without a player they still react, but the switch
        // finds no status and does nothing.
        if (DataManager.Player is not { } player)
            return Task.CompletedTask;
        View.playerNameLabelPro.value = player.Name;
        // 1 shows the male sign and 2 the female one; any other value hides neither.
        View.maleImage.Style.Display = player.Gender == 2 ? Display.None : Display.Flex;
        View.femaleImage.Style.Display = player.Gender == 1 ? Display.None : Display.Flex;
        _statistics = player.StatisticsInfo;
        _statistics?.Listen<int, int>(DataSignalType.RoleLevelUpdate, UpdateLevel);
        // The signal reports later changes, so the present level is written by hand. UpdateLevel
        // doesn't use its first argument, hence the 0.
        UpdateLevel(0, player.Level);
        _wantedStatus = player.WantedStatusData;
        _wantedStatus?.Listen(DataSignalType.WantedStatusChanged, UpdatePassiveMode);
        UpdatePassiveMode();
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.detailButton.onClick -= OnClickDetailButton;
        View.passiveModeButton.onClick -= OnClickPassiveModeButton;
        // Data that has been disposed of in the meantime is left alone.
        if (_wantedStatus is { IsDisposed: false })
            _wantedStatus.UnListen(DataSignalType.WantedStatusChanged, UpdatePassiveMode);
        if (_statistics is { IsDisposed: false })
            _statistics.UnListen<int, int>(DataSignalType.RoleLevelUpdate, UpdateLevel);
    }

    /// The detail button closes by itself.
    protected override void OnUpdate(float deltaTime)
    {
        // A press on the detail button is excluded because its own handler toggles the menu:
        // hidden here first, the menu would be opened again by the click.
        if (Devices.IsPressed(MouseButton.Left) && !MuiUtil.ContainsPoint(View.interactGroup, MuiUtil.MouseUiPos) && !MuiUtil.ContainsPoint(View.detailButton, MuiUtil.MouseUiPos))
            View.interactGroup.Style.Display = Display.None;
    }

    void UpdateLevel(int last, int level) => View.levelLabelPro.value = string.Format(Translate("等级{0}"), level);

    void UpdatePassiveMode()
    {
        if (_wantedStatus is not { } status)
            return;
        // The label names what a press will do, not the present state. The class changes the look
        // alone; a press still reaches the handler, which then tells the player why it is refused.
        View.passiveModeLabelLabelPro.value = status.PassiveMode ? "#关闭被动模式" : "#开启被动模式";
        View.passiveModeButton.SetClass("disable", !status.PassiveMode && status.WantedStatusLevel > 0);
    }

    void OnClickDetailButton() =>
        View.interactGroup.Style.Display = View.interactGroup.Resolved.Display == Display.None ? Display.Flex : Display.None;

    void OnClickPassiveModeButton() => SwitchPassiveMode().Forget();

    /// The button changes with the server's answer.
    async Task SwitchPassiveMode()
    {
        if (_wantedStatus is not { } status)
            return;
        // Seconds until passive mode may be switched on again, zero or less once the cooldown is
        // over. With 120 left the notice says 2 minutes.
        var left = (long)status.PassiveModeCdEndTime - DayTimeManager.GetServerTimeSeconds();
        // Switching off is asked for at once, whatever the wanted level or cooldown. Switching on
        // is first checked here in that order, so a wanted player hears of that and not of the
        // cooldown, and no request is sent in either case.
        if (status.PassiveMode)
            await NetCmd.ChangePassiveMode(new ChangePassiveModeReq { Active = false });
        else if (status.WantedStatusLevel >= 1)
            MuiUtil.ShowNotification("#当前状态无法开启被动模式", true);
        else if (left >= 1)
            MuiUtil.ShowNotification(string.Format(Translate("此功能尚在冷却中，剩余{0}分钟"), left / 60), true);
        else if ((await NetCmd.ChangePassiveMode(new ChangePassiveModeReq { Active = true })).IsOk())
            MuiUtil.ShowNotification("#被动模式已开启", true);
    }
}
