/*
 * Connects the buttons of the in-game menu. Most of them close the menu and then open another
 * panel, while the news button leaves it open. The leave button depends on what the player is
 * doing: a run, a match, a world mission or just the city. OnOpen picks its label from that state,
 * and AskToLeave tests the state again to choose the question and the action on confirmation.
 */
namespace Veyra.Play.Settings;

/// <summary>The menu over the running game, with the buttons to continue, change settings and leave.</summary>
public sealed class SettingsPopUpPanel : UIPanel<SettingsPopUpView>
{
    UIWidget? feedback;

    protected override async Task OnOpen()
    {
        View.abandonGameButton.SetClickInterval(1);
        View.closeButton.onClick = Close;
        View.gameSettingsButton.onClick = static () => GoTo(PanelEnum.Settings);
        View.careerButton.onClick = static () => GoTo(PanelEnum.Career);
        View.socialButton.onClick = static () => GoTo(PanelEnum.Social);
        View.chatButton.onClick = static () =>
        {
            Close();
            StoreManager.TextChat.Op.Open().Forget();
        };
        View.nearbyButton.onClick = static () => GoTo(PanelEnum.NearbyPlayers);
        View.storeButton.IsShown = IsInRun;
        View.storeButton.onClick = static () =>
        {
            Close();
            StoreOpenerWidget.OpenStore();
        };
        View.newsButton.onClick = static () => UIManager.Open<AnnouncementPanel>().Forget();
        View.abandonGameButton.onClick = static () => AskToLeave().Forget();
        // The cases are tested in the same order as in AskToLeave, so that label and question
        // agree; keep the two in step.
        View.abandonGameLabelPro.value = IsInRun ? "#放弃行动" : SceneManager.UniverseType == Protocol.SceneTypeEnumProto.Match ? "#取消匹配"
            : WorldMissionManager.IsInWorldMission ? "#放弃行动" : "#离开城市";
        TakeInput<PopupMode>();
        // Awaited last, so that the buttons already have their handlers while this widget is being
        // created.
        feedback = await UIManager.CreateWidget<FeedbackBtnWidget>();
        if (feedback?.RootElement is { } root)
            View.feedbackGroup.Add(root);

        static void Close() => UIManager.Close(PanelEnum.SettingsPopUp).Forget();

        static void GoTo(PanelEnum panel)
        {
            Close();
            // Opens the panel by the name of its enum value, such as "Career" for
            // PanelEnum.Career.
            UIManager.OpenPanel($"{panel}");
        }
    }

    /// <summary>
    /// False as soon as the player's run has a settle result, even if the manager still reports a
    /// run, and also while there is no SelfTreasurePlayer.
    /// </summary>
    static bool IsInRun => Matches.TouchGoldManager.IsInRun
        && Matches.TouchGoldManager.SelfTreasurePlayer is { SettleResult: Protocol.PlaySettleResult.None };

    /// <summary>
    /// Asks whether to leave the current activity or, if there is none, the city. Waits until the menu has closed: closing it would disable
    /// the keys of the question.
    /// </summary>
    static async Task AskToLeave()
    {
        await UIManager.Close(PanelEnum.SettingsPopUp);
        // Tested after the wait, so the question fits the state at this moment, which may have
        // changed since the label was set. The first case that holds wins: a run is asked about
        // before a match, and a match before a mission.
        if (IsInRun)
        {
            PopupManager.Show(new PopupInfoConfirmTitle("放弃行动", "没有锁进柜子的东西可能会丢失。", LeaveRun, PopupManager.Hide));
            return;
        }
        if (SceneManager.UniverseType == Protocol.SceneTypeEnumProto.Match)
        {
            PopupManager.Show(new PopupInfoConfirmTitle("取消匹配", "返回城市", LeaveHall, PopupManager.Hide));
            return;
        }
        if (WorldMissionManager.IsInWorldMission)
        {
            PopupManager.Show(new PopupInfoConfirmTitle("放弃任务", "不做了吗？已经完成的部分不算数。", GiveUp, PopupManager.Hide));
            return;
        }
        PopupManager.Show(new PopupInfoConfirmTitle("离开城市", "回到标题画面吗？城市会等着你。", Leave, PopupManager.Hide));

        // The panels with the results open once the server has settled the run.
        static void LeaveRun()
        {
            PopupManager.Hide();
            NetCmd.TreasureGiveUp(new Protocol.TreasureGiveUpReq());
        }

        static void LeaveHall()
        {
            // Hides the question, then only sends the request to enter the city; nothing here
            // waits for the answer.
            PopupManager.Hide();
            NetCmd.StartEnterCity(new Protocol.EnterCityReq());
        }

        static void GiveUp()
        {
            PopupManager.Hide();
            WorldMissionManager.QuitWorldMission();
        }

        static void Leave()
        {
            PopupManager.Hide();
            LaunchManager.Leave();
        }
    }

    protected override Task OnShow()
    {
        TryPlay("ShowSettingsPopUp");
        return Task.CompletedTask;
    }

    /// <summary>
    /// The field is null if the menu is cleared before the widget was created, or if its creation
    /// failed.
    /// </summary>
    protected override void OnClear() => feedback?.Clear();
}
