/*
 * Lets a player or team leader choose a difficulty at an entrance and start, stop or get ready for
 * a match. The choice itself is kept in TouchGoldManager, and the state of the search in
 * StoreManager. RefreshDungeonInfo writes the choice if the player may, and Refresh then redraws
 * everything from those two sources, also when an event reports a change. ShowTeam rebuilds the
 * row of team widgets and ends in Refresh too. Because widgets are created asynchronously,
 * counters tell an outdated run that a newer one has begun.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Matches;

/// <summary>Screen for starting a match: difficulty, price, possible loss, rewards and the team.</summary>
public sealed class ModeSelectPanel : UIPanel<ModeSelectView>
{
    readonly List<UIWidget> team = [];
    readonly List<MapAvailableItemWidget> rewards = [];
    /// <summary>
    /// The counters fillings and teams rise with each new filling of the rewards and the team, so
    /// that an older run can notice it is outdated. The clock is the handle of the running
    /// countdown, or -1 if there is none.
    /// </summary>
    int entrance, fillings, teams, clock = -1;

    /// <summary>
    /// Null if the chosen id isn't in the configuration; Refresh and Press then do nothing.
    /// </summary>
    Dungeon? Game => ConfigLoader.DungeonMap.GetValueOrDefault(TouchGoldManager.ChooseDungeonId);

    static StoreMatchInfoData Match => StoreManager.MatchInfo.Data;

    /// <summary>Opens the panel with the difficulty that the player chose last at this entrance.</summary>
    public static Task Open(int entrance)
    {
        // The last level is only reused if the last match belongs to this entrance; otherwise the
        // panel starts with Easy.
        var (last, level) = GameLevels.Find(TouchGoldManager.ChooseDungeonId);
        return Open(entrance, last == entrance ? level : GameLevel.Easy);
    }

    /// <summary>True for members of a team whose leader has no game open, and doesn't look for other players either.</summary>
    static bool IsForLeader => TeamManager.IsInTeam && !TeamManager.IsLeader && TeamManager.MatchData is not { TargetDungeon: > 0 }
        && Match.State is MatchStateProto.None or MatchStateProto.Finish;

    public static async Task Open(int entrance, GameLevel level)
    {
        if (IsForLeader)
        {
            MuiUtil.Refuse("#只有队长才能开启行动");
            return;
        }
        // The map is closed without waiting for it. Open may return null, in which case there is
        // nothing to refresh.
        UIManager.Close(PanelEnum.ModeMap).Forget();
        (await UIManager.Open<ModeSelectPanel>())?.RefreshDungeonInfo(entrance, level);
    }

    /// <summary>Shows the match of an entrance and a level, and chooses it if the player may.</summary>
    public void RefreshDungeonInfo(int dungeonEntranceId, GameLevel level)
    {
        // The entrance is stored even if the lookup fails, but nothing is redrawn then.
        if (!ConfigLoader.DungeonEntranceMap.TryGetValue(entrance = dungeonEntranceId, out var row))
            return;
        // Members of a team can't choose, and nobody can while a match is under way or has the
        // state Finish. The panel is redrawn even so, with the choice that stands.
        var canChoose = Match.State == MatchStateProto.None && (!TeamManager.IsInTeam || TeamManager.IsLeader);
        // An entrance without a match for this level gives no positive id, and the previous choice
        // is kept.
        if (GameLevels.In(row, level) is > 0 and var chosen && canChoose)
            TouchGoldManager.SetChooseDungeonId(chosen);
        Refresh();
    }

    protected override async Task OnOpen()
    {
        // Must come before the buttons are used, because their handlers read the field at the time
        // of the click.
        entrance = GameLevels.Find(TouchGoldManager.ChooseDungeonId).Entrance;
        TakeInput<CommonUiMode>();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(true, 1);
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        View.easyButton.onClick = () => RefreshDungeonInfo(entrance, GameLevel.Easy);
        View.hardButton.onClick = () => RefreshDungeonInfo(entrance, GameLevel.Medium);
        View.hellButton.onClick = () => RefreshDungeonInfo(entrance, GameLevel.Hard);
        View.selectButton.SetClickInterval(0.5f);
        View.selectButton.onClick = () => Press().Forget();
        View.autofillToggle.SetWithoutNotify(TouchGoldManager.IsAutoCompleteTeam);
        View.autofillToggle.onValueChanged += isOn =>
        {
            // The option to fill the team with other players can't be changed during the search for a match.
            if (Match.State is MatchStateProto.None or MatchStateProto.Finish)
                TouchGoldManager.IsAutoCompleteTeam = isOn;
            else
            {
                // Puts the switch back to the stored value. Setting it without notice keeps this
                // handler from being called again by its own correction.
                View.autofillToggle.SetWithoutNotify(TouchGoldManager.IsAutoCompleteTeam);
                MuiUtil.Refuse("#你正处于匹配队列中");
            }
        };
        Listen(TeamEvents.UpdateTeamInfo, () =>
        {
            // Repeats the leader's choice for members who have joined since, because they need it to get ready.
            if (TeamManager.IsInTeam && TeamManager.IsLeader && TeamManager.MatchData is { } told && Match.State == MatchStateProto.None
                && told.TargetDungeon != TouchGoldManager.ChooseDungeonId)
                TouchGoldManager.SetChooseDungeonId(TouchGoldManager.ChooseDungeonId);
            ShowTeam().Forget();
        });
        Listen(MatchEvents.MatchChanged, Refresh);
        Listen(MatchEvents.ChooseDungeon, Refresh);
        // Also does the first Refresh, since ShowTeam ends with one.
        await ShowTeam();
    }

    protected override void OnClose()
    {
        // The countdown writes to a label of this panel, so it must not outlive it.
        TimeManager.CancelCountdown(clock);
        // Sent at every closing, whatever the state of the match.
        NetCmd.CancelPlay(new CancelPlayReq());
        MuiUtil.HideBackButton();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(false, 1);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(team);
        MuiUtil.ClearWidgets(rewards);
    }

    void Refresh()
    {
        // Events can arrive when the view is gone, and the chosen id may be unknown; both cases
        // leave the panel as it is.
        if (!HasView || Game is not { } game)
            return;
        if (IsForLeader)
        {
            // A member has nothing to do here once the leader has no game open, for example after
            // the leader has withdrawn it, so the panel closes itself.
            GoBack();
            return;
        }
        // The leader may have chosen a match at another entrance.
        entrance = GameLevels.Find(game.id).Entrance;
        MuiUtil.ShowBackButton(ConfigLoader.DungeonEntranceMap[entrance].gameType, () => GoBack());
        var isRun = GameLevels.IsLootRun(game.id);
        // Weight and loss on failure are shown for loot runs only. The parent is hidden, so that
        // whatever surrounds the number disappears with it.
        foreach (var words in new Element[] { View.weightLabelPro, View.failDropLabel })
            words.Parent!.IsShown = isRun;
        foreach (var (button, lockSign, level) in new[]
            { (View.easyButton, View.imglockeasyGroup, GameLevel.Easy), (View.hardButton, View.imglockhardGroup, GameLevel.Medium),
            (View.hellButton, View.imglockhellGroup, GameLevel.Hard) })
        {
            button.selected = game.gameLevel == level;
            // Null if the entrance has no match at this level; the button is hidden then.
            var other = ConfigLoader.DungeonMap.GetValueOrDefault(GameLevels.In(ConfigLoader.DungeonEntranceMap[entrance], level));
            button.IsShown = other != null;
            // Each race is a match of its own, so the buttons show titles instead of difficulties.
            button.Walk().OfType<MLabel>().First().text = isRun || other == null ? GameLevels.Of(level).Name : other.title;
            lockSign.IsShown = NeededFor(level) > OwnLevel;
        }
        View.jidanfengyunLabelPro.value = game.title;
        View.backTextLabel.text = isRun ? GameLevels.Of(game.gameLevel).Name : "";
        MuiUtil.ShowPicture(View.bannerImage, game.detailIcon).Forget();
        // Only the first entry of the cost is shown; an empty list means that the match is free.
        View.costLabel.text = game.cost is [var cost, ..] ? Prices.GetMoneyByCostId(cost) : Phrase.Of("免费");
        // A required level of 0 is shown as 1.
        View.rankLimiteLabel.text = $"{Math.Max(game.needLevel, 1)}";
        View.failDropLabel.text = $"{game.loseItemRatio}%";
        View.weightLabelPro.value = $"{ConfigPanel.MostWeight} kg";
        View.availableItemScrollView.Parent!.IsShown = game.rewards.Count > 0;
        // The number of this filling is passed along with a way to read the newest one, so that a
        // slower, earlier filling can be told from the current one.
        MapAvailableItemWidget.Fill(View.availableItemScrollView, rewards, game.rewards, ++fillings, () => fillings).Forget();
        ShowState(game);
    }

    static int OwnLevel => DataManager.Player?.StatisticsInfo?.RoleLevel ?? 1;

    /// <summary>
    /// Returns 0 if the level has no match here, so that no lock is shown for it.
    /// </summary>
    int NeededFor(GameLevel level) =>
        ConfigLoader.DungeonMap.GetValueOrDefault(GameLevels.In(ConfigLoader.DungeonEntranceMap[entrance], level))?.needLevel ?? 0;

    void ShowState(Dungeon game)
    {
        var isSearching = Match.State is MatchStateProto.Matching or MatchStateProto.Waiting;
        var isMember = TeamManager.IsInTeam && !TeamManager.IsLeader;
        // A running search comes first, even for members: the button then cancels it. Otherwise
        // members switch between ready and not ready, and everyone else starts. Press tests the
        // same cases in the same order, so both must be changed together.
        View.selectLabelPro.value = isSearching ? "#取消匹配" : !isMember ? "#开始匹配"
            : TeamManager.IsPlayerReady(DataManager.Player?.BaseInfo?.Id ?? 0) ? "#取消准备" : "#准备";
        View.selectButton.SetClass("primary", !isSearching);
        // The look of a disabled button is for a level that is too low, but not during a search,
        // when the button must still offer to cancel.
        View.selectButton.SetClass("disable", !isSearching && game.needLevel > OwnLevel);
        View.matchGroup.Style.Visibility = isSearching ? Visibility.Visible : Visibility.Hidden;
        // The total is the number of teams times the players in each: 4 teams of 3 give 12.
        View.playerCountLabelPro.value = $"{Match.PlayerCount} / {game.maxTeamNum * game.maxPlayerNumInTeam}";
        // This runs at every refresh, so the previous countdown has to end first; otherwise
        // several would write to the same label.
        TimeManager.CancelCountdown(clock);
        clock = -1;
        View.matchingStatusLabelPro.value = "#正在匹配";
        // Only the state Waiting has a time at which the match starts. While still Matching, the
        // text set above stays.
        if (Match.State == MatchStateProto.Waiting)
            clock = TimeManager.StartCountdownByEndTime(Match.EndStamp,
                left => View.matchingStatusLabelPro.value = Phrase.Of("{0}秒后开始", left), null);
    }

    async Task Press()
    {
        if (Match.State is MatchStateProto.Matching or MatchStateProto.Waiting)
            StoreManager.MatchInfo.Op.Stop();
        else if (TeamManager.IsInTeam && !TeamManager.IsLeader)
            StoreManager.MatchInfo.Op.GetReady(!TeamManager.IsPlayerReady(DataManager.Player?.BaseInfo?.Id ?? 0));
        else if (Game is { } game)
            await StoreManager.MatchInfo.Op.Start(game.id, TouchGoldManager.IsAutoCompleteTeam);
    }

    /// <summary>Shows the player, the other members, and a button for inviting more.</summary>
    async Task ShowTeam()
    {
        // Takes a number for this run. Several team events may start runs that overlap during the
        // waits below, and only the last may change the list.
        var turn = ++teams;
        // The current widgets listen to the event that leads here, so they must exist until it has been sent.
        await Frame.Next();
        var made = new List<UIWidget>();
        if (await UIManager.CreateWidget<MatchPlayerInfoWidget>() is { } self)
            made.Add(self);
        // Goes through a copy, because the list of members can change while a widget is being
        // created.
        foreach (var member in TeamManager.MemberList.ToArray())
            if (member.BaseInfo?.AccountId != DataManager.Player?.BaseInfo?.Id
                && await UIManager.CreateWidget<MatchPedInfoWidget>() is { } mate)
            {
                mate.SetPedInfo(member);
                made.Add(mate);
            }
        if (!TeamManager.IsTeamFull && await UIManager.CreateWidget<ModeSelectInviteWidget>() is { } invite)
            made.Add(invite);
        // Overtaken by a newer run, or the panel is gone: the new widgets were never shown and
        // belong to nobody, so they are cleared here.
        if (turn != teams || !HasView)
        {
            MuiUtil.ClearWidgets(made);
            return;
        }
        // The elements leave the scroll view before their widgets are cleared. The old row stays
        // visible until the new one is complete, so the team doesn't flicker.
        foreach (var old in team)
            View.teamScrollView.TryRemoveElement(old.RootElement!);
        MuiUtil.ClearWidgets(team);
        foreach (var widget in made)
        {
            team.Add(widget);
            View.teamScrollView.AddElement(widget.RootElement!);
        }
        Refresh();
    }
}
