/*
 * Turns the state of a running mission into messages for its players: the goal text, marks,
 * panels, variables and the final result. Open and Close keep the list of panels, and TellValues
 * walks that list, has Read work out each variable that a panel line names, and sends those that
 * differ from what was sent last. Arrays from Read hold one number per player in the order of
 * Players, so one message serves all of them. Welcome brings one player's client up to date from
 * the same state, TellResult shows the outcome, and Dismiss clears the marks and sends the final
 * table.
 */
using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Tells the clients of a mission what to show: goals, marks, panels and results.</summary>
sealed partial class MissionRun
{
    /// <summary>Row of the table MapIcon: a star.</summary>
    const int MapIcon = 10014;

    /// <summary>Row of the table LegendInfo: a pin above a person or vehicle.</summary>
    const int Pin = 10;

    /// <summary>Number by which clients know the colour of the marks on the map.</summary>
    const int Yellow = 3;

    /// <summary>
    /// Panels that are open now, in the order of opening. A null stage means that the panel belongs
    /// to the whole mission and is shown to all players.
    /// </summary>
    readonly List<(RunStage? Stage, UIPanel What)> panels = [];

    /// <summary>Values that were sent last, with the time in seconds, by variable.</summary>
    readonly Dictionary<string, (int[] Values, double At)> told = [];

    /// <summary>
    /// First of the two numbers of each mark, by its place or the entity that carries it. The map
    /// uses this number and the street the next one, so a mark that is sent again keeps its
    /// numbers.
    /// </summary>
    readonly Dictionary<(Vector3, ulong), uint> tags = [];

    /// <summary>Sends a message. Each one must contain the current goal, or clients would hide it.</summary>
    internal void Tell(RunPlayer player, Action<MissionDisplayNtf>? fill = null)
    {
        var notice = new MissionDisplayNtf { MissionUnique = Unique, MissionGuid = Mission.main.Guid };
        // An empty goal text adds no tip at all. The goal is set before the caller fills in the
        // rest, so the caller has the last word on the message.
        if (GoalOf(player) is { Length: > 0 } goal)
            notice.GoalTip = new MissionDisplayGoalTip { Text = goal };
        fill?.Invoke(notice);
        player.Push(SceneCmd.MissionDisplayNtf, notice);
    }

    /// <summary>
    /// Opens a panel for the players of a stage, or for all players if the stage is null.
    /// </summary>
    internal void Open(UIPanel panel, RunStage? stage)
    {
        // The panel must be in the list before the values are sent, because TellValues looks only
        // at listed panels. The values go out ahead of the panel, so clients have them when it
        // opens.
        panels.Add((stage, panel));
        TellValues(isAll: true);
        foreach (var player in stage?.Players ?? Players)
            Tell(player, panel, stage, isClose: false);
    }

    /// <summary>
    /// Closes the panels of one stage for its players. Panels of the whole mission have no stage
    /// and stay open.
    /// </summary>
    internal void Close(RunStage stage)
    {
        foreach (var (owner, panel) in panels)
            if (owner == stage)
                foreach (var player in stage.Players)
                    Tell(player, panel, stage, isClose: true);
        // Removed after the loop, since a list must not change while it is being enumerated.
        panels.RemoveAll(panel => panel.Stage == stage);
    }

    /// <summary>Sends all marks that the player sees on the map and in the street.</summary>
    internal void TellMarks(RunPlayer player)
    {
        var list = new PlayerTagProto();
        // If two running stages mark the same place or entity, the player gets one mark, that of
        // the earlier stage in the list.
        foreach (var mark in stages.Where(stage => stage.IsShown && stage.Players.Contains(player))
            .SelectMany(stage => stage.MarksOf(player)).DistinctBy(KeyOf))
        {
            var key = KeyOf(mark);
            // The count is read before the new entry is added: the first mark gets 1 and 2, the
            // second 3 and 4, so the numbers of two marks don't overlap.
            if (!tags.TryGetValue(key, out var unique))
                tags[key] = unique = (uint)tags.Count * 2 + 1;
            if (mark.IsOnMap)
                list.TagInfoList.Add(Tag(unique, MapType.MiniMap, MapIcon));
            if (mark.IsInStreet)
                list.TagInfoList.Add(Tag(unique + 1, MapType.World, mark.On != null ? Pin : (int)mark.Sign));

            // Builds one entry for the map or the street. The list is still without this entry
            // when IsNavigate is worked out, so at most the very first entry gets a route, and
            // none does if the first mark is missing from the map or is followed.
            MapTagProto Tag(uint number, MapType where, int icon) => new()
            {
                TagUnique = number, MapType = where, IconType = icon,
                IconColor = where == MapType.World && icon != (int)MarkSign.Finish ? Yellow : 0,
                TagType = mark.On == null ? TagType.Position : TagType.Entity, EntityId = mark.On?.Entity ?? 0, Pos = Scene.Of(mark.Place),
                Rotation = new() { Y = mark.Turn }, Scale = mark.Width, EdgeDisplay = true,
                IsNavigate = list.TagInfoList.Count == 0 && mark is { IsOnMap: true, IsFollowed: false },
            };
        }
        player.Push(SceneCmd.UpdateUserData, new UserDataProto { TagData = list });

        // A mark on an entity is known by the entity alone, so it keeps its number while the
        // entity moves. Other marks are known by their place.
        static (Vector3, ulong) KeyOf(Mark mark) => (mark.On == null ? mark.Place : default, mark.On?.Entity ?? 0);
    }

    internal void TellMarks()
    {
        foreach (var player in Players)
            TellMarks(player);
    }

    /// <summary>
    /// Returns the goal text for a player, taken from the last shown stage in which the player
    /// takes part. A hint from one of its goals comes before the written one; the result is empty
    /// if there is neither.
    /// </summary>
    string GoalOf(RunPlayer player)
    {
        var stage = stages.FindLast(stage => stage.IsShown && stage.Players.Contains(player));
        if (stage?.Goals.Select(goal => goal.HintFor(player)).FirstOrDefault(static words => words != null) is { } news)
            return news;
        var hint = stage?.What.presentationContents.OfType<TargetHint>().FirstOrDefault();
        // The text for several players is used only if there is more than one player and the text
        // isn't empty.
        return hint == null ? "" : Players.Count > 1 && hint.multiPlayerHint != "" ? hint.multiPlayerHint : hint.text;
    }

    /// <summary>
    /// Sends a player the whole state of the mission. If isFirst is false, neither title nor film
    /// is sent, just the teams, goal, values and open panels.
    /// </summary>
    void Welcome(RunPlayer player, bool isFirst)
    {
        player.Push(SceneCmd.GameInfoNtf, new GameInfoNtf { MissionUnique = Unique, TeamList = Teams() });
        Tell(player, notice =>
        {
            if (isFirst && !HasOpening)
                notice.StartInfo = Title();
            // The player who began the mission knows its films; the others are told to show the first one.
            else if (isFirst && player != Players[0])
                notice.CutsceneInfo = new MissionDisplayCutscene { CfgId = Rules.missionStartCutsceneIds[0] };
        });
        // The mission's own panels are listed once, with the first player, or they would be
        // doubled for each further one. Settlement panels are left out because TellResult shows
        // them after a victory.
        if (isFirst && player == Players[0])
            foreach (var panel in Mission.main.presentationContents.OfType<UIPanel>()
                .Where(static panel => panel.panelType != PanelType.SettlementPanel))
                panels.Add((null, panel));
        TellValues(isAll: true);
        // For a panel without a stage the comparison is with null, which isn't false, so all
        // players get it.
        foreach (var (stage, panel) in panels)
            if (stage?.Players.Contains(player) != false)
                Tell(player, panel, stage, isClose: false);
    }

    MissionDisplayStart Title()
    {
        var start = Mission.main.presentationContents.OfType<StartMission>().FirstOrDefault();
        return new() { MainTitle = start?.mainTitle ?? Rules.missionName, SubTitle = start?.subTitle ?? "" };
    }

    void TellPlayers()
    {
        foreach (var player in Players)
            player.Push(SceneCmd.GameInfoNtf, new GameInfoNtf { MissionUnique = Unique, TeamList = Teams() });
    }

    PBList<GameTeamProto> Teams() => Teams(Players);

    PBList<GameTeamProto> Teams(IEnumerable<RunPlayer> players)
    {
        var teams = new PBList<GameTeamProto>();
        foreach (var team in players.GroupBy(static player => player.Team))
        {
            // A team ranks as high as its best player: ranks 2 and 5 give 2.
            var described = new GameTeamProto { Rank = team.Min(static player => player.Rank) };
            foreach (var player in team)
                described.PlayerList.Add(new GamePlayerProto
                {
                    EntityId = player.Citizen?.Entity ?? 0, Name = player.Name, Score = player.Score, Rank = player.Rank,
                    Money = player.Money,
                    Exp = player.Exp, ExtraParam1 = player.Delivered,
                    ExtraParam2 = Result == null && player.Time == 0 ? RaceTimes.StillPlaying : player.Time,
                });
            teams.Add(described);
        }
        return teams;
    }

    /// <summary>
    /// Opens or closes a panel on the client. Both messages name it by the same stage, or mission,
    /// and panel id.
    /// </summary>
    void Tell(RunPlayer player, UIPanel panel, RunStage? stage, bool isClose) => player.Push(SceneCmd.MissionPresentationNtf,
        new MissionPresentationNtf
        {
            MissionUnique = Unique, IsClose = isClose, SubMissionGuid = stage?.What.Guid ?? Mission.main.Guid, PresentationCfgId = panel.id,
        });

    /// <summary>Sends the variables that have changed. Clients continue clocks by themselves.</summary>
    void TellValues(bool isAll = false)
    {
        MissionVariableSyncNtf? news = null;
        foreach (var (stage, panel) in panels)
            foreach (var line in panel.UIContents)
                if (line is RaceStartTimeStamp)
                {
                    // The start of a race is a fixed time, not a value per player, so it goes out
                    // only when everything is sent, and as a single Int64.
                    if (!isAll || RaceOf(stage) is not { } race)
                        continue;
                    news ??= new MissionVariableSyncNtf { MissionUnique = Unique };
                    news.VariableList.Add(new TriggerVariable
                    {
                        VariableGuid = line.mainVariableGuid, VariableType = TriggerVariableType.Int64,
                        VariableValue = new TriggerVariableValue { Int64Value = race.Start },
                    });
                }
                else if (line.mainVariableGuid is { Length: > 0 } name && Read(name, stage) is { } values
                    && (isAll || !told.TryGetValue(name, out var last) || !IsSame(last, values, line is CountDown or CountDownText)))
                {
                    // Stored only when a value is sent, so IsSame measures a clock against the
                    // last message and small differences can't add up unnoticed.
                    told[name] = (values, Server.Universe.Now);
                    news ??= new MissionVariableSyncNtf { MissionUnique = Unique };
                    Add(news, name, values);
                }
        if (news != null)
            foreach (var player in Players)
                player.Push(SceneCmd.MissionVariableSyncNtf, news);
    }

    /// <summary>
    /// Tells whether clients still show the right value. A clock counts down from what was sent:
    /// after 10000 ms and 3 seconds, 7000 is expected, so 6800 counts as the same, but 6200 is 800
    /// off and is sent again.
    /// </summary>
    bool IsSame((int[] Values, double At) last, int[] values, bool isClock)
    {
        if (!isClock)
            return last.Values.AsSpan().SequenceEqual(values);
        const int slack = 700;
        // Universe.Now and the stored time are in seconds, the values of clocks in milliseconds.
        var passed = (int)((Server.Universe.Now - last.At) * 1000);
        // Negative values are clocks that stand still.
        return last.Values.Length == values.Length && last.Values.Zip(values).All(pair => pair.First < 0 || pair.Second < 0
            ? pair.First == pair.Second : Math.Abs(Math.Max(0, pair.First - passed) - pair.Second) < slack);
    }

    static void Add(MissionVariableSyncNtf news, string name, int[] values)
    {
        var value = new TriggerVariableValue();
        foreach (var number in values)
            value.IntList.Add(number);
        news.VariableList.Add(new TriggerVariable
            { VariableGuid = name, VariableType = TriggerVariableType.IntList, VariableValue = value });
    }

    static Race? RaceOf(RunStage? stage) => stage?.Goals.OfType<Race>().FirstOrDefault();

    /// <summary>
    /// Returns the value of a variable for each player; null if it has none. "2.count" is the count of the stage's second goal,
    /// "Car.health" the health of a unit in percent. "left" is the time left of the stage's first condition with a clock, or else of the
    /// mission.
    /// </summary>
    int[]? Read(string name, RunStage? stage)
    {
        // A name without exactly one dot is taken whole, with nothing in front. "count" alone
        // therefore means the first goal, as the number can't be parsed and index 0 is used.
        var (of, what) = name.Split('.') is [var first, var second] ? (first, second) : ("", name);
        return what switch
        {
            "money" => [.. Players.Select(static player => player.Money)],
            "exp" => [.. Players.Select(static player => player.Exp)],
            "score" => [.. Players.Select(static player => player.Score)],
            "rank" => [.. Players.Select(static player => player.Rank)],
            "best" => [.. Players.Select(static player => player.Best)],
            "time" => [.. Players.Select(TimeOf)],
            "health" when Units(of).FirstOrDefault()?.Vitals is { } vitals => ForAll((int)Math.Ceiling(vitals.Health * 100 / vitals.Most)),
            "count" when Goal() is { } goal => [.. Players.Select(goal.CountOf)],
            "clock" when RaceOf(stage) is { } race => [.. Players.Select(race.ClockOf)],
            "par" when RaceOf(stage) is { } race => [.. Players.Select(race.ToBeat)],
            "left" when (stage?.Conditions ?? []).Concat(dangers).Append(limit)
                .FirstOrDefault(static goal => goal?.Left != null) is { } clock =>
                [.. Players.Select(player => (int)(clock.LeftOf(player) ?? 0))],
            _ => null,
        };

        // Without a stage, the goals are the conditions under which the mission fails. A number
        // outside the list gives null, and then the variable has no value.
        Goal? Goal() => (stage?.Goals ?? dangers).ElementAtOrDefault(int.TryParse(of, out var number) ? number - 1 : 0);

        int[] ForAll(int value) => [.. Players.Select(_ => value)];
    }

    /// <summary>
    /// Shows the outcome to one player: after a victory first the films, then the settlement
    /// panels, and in either case the closing title.
    /// </summary>
    void TellResult(RunPlayer player)
    {
        if (Result == RunResult.Won)
            foreach (var film in Rules.missionEndCutscenes)
                Tell(player, notice => notice.CutsceneInfo = new MissionDisplayCutscene { CfgId = film });
        if (Result == RunResult.Won)
            foreach (var panel in Mission.main.presentationContents.OfType<UIPanel>()
                .Where(static panel => panel.panelType == PanelType.SettlementPanel))
            {
                // The values are read without a stage, and sent before the panel that shows them.
                // They go to this player alone and aren't noted in told.
                var news = new MissionVariableSyncNtf { MissionUnique = Unique };
                foreach (var line in panel.UIContents)
                    if (Read(line.mainVariableGuid, null) is { } values)
                        Add(news, line.mainVariableGuid, values);
                player.Push(SceneCmd.MissionVariableSyncNtf, news);
                Tell(player, panel, null, isClose: false);
            }
        var end = Mission.main.presentationContents.OfType<EndMission>().FirstOrDefault();
        // A reason takes the place of the written subtitle after a victory; after a failure it is
        // the only subtitle.
        Tell(player, notice => notice.EndInfo = Result == RunResult.Won
            ? new MissionDisplayEnd
                { MainTitle = "#MISSION_COMPLETE", SubTitle = Reason != "" ? Reason : end?.mainTitle ?? Rules.missionName }
            : new MissionDisplayEnd { MainTitle = "#MISSION_FAILED", SubTitle = Reason });
    }

    /// <summary>Removes everything of the mission from the player's screen.</summary>
    void Dismiss(RunPlayer player)
    {
        // Each list of marks stands for all of them, so an empty one removes those on the map and
        // in the street.
        player.Push(SceneCmd.UpdateUserData, new UserDataProto { TagData = new PlayerTagProto() });
        // The final table also names the players who gave up, who are kept apart from Players.
        player.Push(SceneCmd.GameSettleNtf, new GameSettleNtf { MissionUnique = Unique, TeamList = Teams([.. Players, .. gaveUp]) });
    }
}
