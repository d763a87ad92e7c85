/*
 * Keeps the HUD's match display in step with the team, the search and the player's job. Nearly
 * everything passes through one refresh, called by events and when the job state changes. It
 * decides between searching and preparing, opens or ends the ready question, and then sets labels
 * and buttons. The frame update only moves the question, watches the job and animates the title.
 * Ready states are requested from the match store and read back from the team data.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>
/// Part of the HUD that shows the search for a match, or asks the team members whether they are ready. Hidden if there is neither.
/// </summary>
public sealed class MatchingStatusWidget : UIWidget<MatchingStatusWidgetView>
{
    const string Loop = "MatchingStatusWidgetLoop";

    /// <summary>Seconds between two changes of the title during a search.</summary>
    const double Beat = 0.5;

    /// <summary>Endings of the title during a search. The invisible dots keep its width.</summary>
    static readonly string[] dots = [".<color=#0000>..</color>", "..<color=#0000>.</color>", "..."];

    readonly Question question = new(isStanding: true);

    /// <summary>The game for which the question is open.</summary>
    int asked;
    int clock = -1;
    /// <summary>
    /// Index of the ending now in the title; -1 while no search is running, so that the next search
    /// writes the title again.
    /// </summary>
    int shownDots = -1;

    /// <summary>Whether the player had a job at the last refresh. He is asked when it has ended.</summary>
    bool hadJob;

    static StoreMatchInfoData Match => StoreManager.MatchInfo.Data;

    static ulong Own => DataManager.Player?.BaseInfo?.Id ?? 0;

    protected override Task OnCreate()
    {
        View.switchButton.onClick = static () =>
        {
            Trace.PostEvent("StageSelectOpen", $"{DayTimeManager.GetServerTimeSeconds()}");
            if (TeamManager.IsInTeam && !TeamManager.IsLeader)
                MuiUtil.Refuse("#只有队长可以选择玩法");
            else
                UIManager.Open<ModeMapPanel>().Forget();
        };
        View.startButton.onClick = static () =>
        {
            var (entrance, level) = GameLevels.Find(TouchGoldManager.ChooseDungeonId);
            ModeSelectPanel.Open(entrance, level).Forget();
        };
        View.readyButton.onClick = static () => StoreManager.MatchInfo.Op.GetReady(true);
        View.cancelReadyButton.onClick = static () => StoreManager.MatchInfo.Op.GetReady(false);
        View.cancelButton.onClick = static () => StoreManager.MatchInfo.Op.Stop();
        Listen(MatchEvents.ChooseDungeon, Refresh);
        Listen(MatchEvents.MatchChanged, Refresh);
        Listen(TeamEvents.UpdateTeamInfo, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        question.StayInSight(RootElement!);
        // The job is compared in each frame, as none of the events listened to here reports it.
        // The refresh stores the new value, so it runs once per change.
        if (hadJob != WorldMissionManager.IsInWorldMission)
            Refresh();
        // With a beat of 0.5, time 1.3 gives step 2 and three dots; time 1.6 gives step 3, which
        // wraps to index 0 and one dot.
        var now = Match.State == MatchStateProto.Matching ? (int)(Time.Now / Beat) % dots.Length : -1;
        if (now == shownDots)
            return;
        shownDots = now;
        if (now >= 0)
            View.MatchTitleLabelPro.value = LocalizationManager.GetString("#正在匹配") + dots[now];
    }

    protected override void OnClear()
    {
        question.End();
        TimeManager.CancelCountdown(clock);
    }

    void Answer(bool isReady)
    {
        // The player can't see an answered question under a screen, and so can't change the answer there.
        if (question.IsAnswered && UIManager.HasFullScreen())
            return;
        question.IsAnswered = true;
        // Repeating the same answer sends nothing, because the team data already holds that state.
        if (TeamManager.IsPlayerReady(Own) != isReady)
            StoreManager.MatchInfo.Op.GetReady(isReady);
    }

    void Ask(bool isNow)
    {
        var game = TeamManager.MatchData?.TargetDungeon ?? 0;
        // If the leader switches from game 7 to game 9, the question for 7 must end first, so that
        // the members are asked again for 9.
        if (!isNow || game != asked)
            question.End();
        if (isNow && !question.IsOpen)
            question.Ask(() => Answer(true), () => Answer(false), Refresh);
        asked = game;
        // This only ever sets the mark. A member who withdraws his readiness has still answered.
        question.IsAnswered |= TeamManager.IsPlayerReady(Own);
        RootElement!.SetClass("unasked", !question.HasKeys);
    }

    void Refresh()
    {
        hadJob = WorldMissionManager.IsInWorldMission;
        var isSearching = Match.State is MatchStateProto.Matching or MatchStateProto.Waiting;
        var isMember = TeamManager.IsInTeam && !TeamManager.IsLeader;
        var isReady = TeamManager.IsPlayerReady(Own);
        // A member with a job isn't disturbed unless he is already ready. The leader, or a player
        // without a team, sees the preparation regardless of a job.
        var isPreparing = !isSearching && TeamManager.MatchData is { TargetDungeon: > 0 } && (!isMember || !hadJob || isReady);
        RootElement!.IsShown = isSearching || isPreparing;
        Ask(isPreparing && isMember);
        // During a search the match's own game counts, otherwise the one chosen. Visibility and
        // question are settled above, so an unknown id only leaves the remaining labels and groups
        // as they were.
        if (!ConfigLoader.DungeonMap.TryGetValue(isSearching ? Match.DungeonId : TouchGoldManager.ChooseDungeonId, out var game))
            return;
        var (level, color) = GameLevels.Of(game.gameLevel);
        View.modeLabelPro.value = game.title;
        View.diffcultyLabel.text = GameLevels.IsLootRun(game.id) ? level : "";
        View.diffcultyLabel.Style.Color = color;
        MuiUtil.ShowPicture(View.modeImage, game.hudIcon).Forget();
        ShowSearch(isSearching, isPreparing && isMember && isReady);
        View.perparingGroup.IsShown = isPreparing;
        View.startButton.IsShown = !isMember;
        View.readyButton.IsShown = isMember && !isReady;
        View.cancelReadyButton.IsShown = isMember && isReady;
        View.buttonContainerGroup.IsShown = isMember && isReady;
        // One is added to the ready list: two entries give 3, and no match data gives 1. The total
        // is at least 1, so a player without members reads "1 / 1".
        View.countCurrentLabelPro.value = $"{(TeamManager.MatchData?.ReadyList.Count ?? 0) + 1}";
        View.countTotalLabelPro.value = $"/ {Math.Max(TeamManager.MemberList.Count, 1)}";
    }

    void ShowSearch(bool isSearching, bool waitsForLeader)
    {
        // The waiting hall already shows the countdown to the match in large letters.
        var isInHall = SceneManager.UniverseType == SceneTypeEnumProto.Match;
        View.matchingGroup.IsShown = isSearching || waitsForLeader;
        View.waitingLDLabelPro.IsShown = waitsForLeader;
        View.cancelButton.IsShown = isSearching;
        View.matchingBarGroup.IsShown = Match.State == MatchStateProto.Matching;
        if (Match.State == MatchStateProto.Matching)
            TryPlay(Loop);
        else
            TryStop(Loop);
        View.waiting4MatchGroup.IsShown = Match.State == MatchStateProto.Waiting && !isInHall;
        View.currentMatchLabelPro.value = $"{Match.PlayerCount}";
        // Each refresh starts the countdown anew, so the old one must go first or both would write
        // the label. As it runs towards a fixed end time, restarting doesn't lengthen the wait.
        TimeManager.CancelCountdown(clock);
        clock = Match.State != MatchStateProto.Waiting ? -1
            : TimeManager.StartCountdownByEndTime(Match.EndStamp,
                left => View.waiting4MatchLabelPro.value = Phrase.Of("{0}秒后开始", left), null);
    }
}
