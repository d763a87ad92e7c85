using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// One stage of a mission, for some or all of its players. It may begin with a film, followed by a conversation. Its goals can be reached
/// during the conversation, but the next stage begins only after the conversation has ended.
/// </summary>
sealed class RunStage(MissionRun run, SubMission what, IReadOnlyList<RunPlayer> players)
{
    /// <summary>Maximum length of a conversation in seconds.</summary>
    const double LongestTalk = 60;

    /// <summary>Seconds after the length of a film at which the stage goes on, even if a client hasn't reported the end.</summary>
    const double Slack = 10;

    readonly List<RunPlayer> players = [.. players];

    /// <summary>Players who are still watching the film, or listening to the conversation.</summary>
    readonly List<RunPlayer> busy = [];

    /// <summary>Conditions that must hold at the end, or the mission has failed.</summary>
    Goal[] successes = [];

    /// <summary>Conditions that make the mission fail at once.</summary>
    Goal[] dangers = [];

    /// <summary>Time on the server's clock, in seconds, at which the film or conversation counts as finished.</summary>
    double until;
    int film;
    int lastMarks;

    internal MissionRun Run => run;

    internal SubMission What => what;

    internal IReadOnlyList<RunPlayer> Players => players;

    /// <summary>Time on the server's clock, in seconds, at which the stage has begun.</summary>
    internal double BegunAt { get; } = run.Server.Universe.Now;

    internal Goal[] Goals { get; private set; } = [];

    /// <summary>True when the film at the beginning is over.</summary>
    internal bool IsShown { get; private set; }

    internal bool HasBeenHeard => IsShown && busy.Count == 0;

    internal bool IsComplete => HasBeenHeard && Array.TrueForAll(Goals, static goal => goal.Holds);

    internal bool HasSucceeded => Array.TrueForAll(successes, static goal => goal.Holds);

    internal bool IsLost => Array.Exists(Goals, static goal => !goal.Holds && goal.IsLost);

    internal bool IsTooLate => Array.Exists(Goals, static goal => goal.IsLost && goal.Left == 0);

    /// <summary>A condition that makes the mission fail and now holds; null if there is none.</summary>
    internal Goal? Danger => HasBeenHeard ? Array.Find(dangers, static danger => danger.Holds) : null;

    /// <summary>Goals and dangers, any of which may have a clock.</summary>
    internal IEnumerable<Goal> Conditions => Goals.Concat(dangers);

    internal IEnumerable<Mark> Marks => Goals.Where(static goal => !goal.Holds).SelectMany(static goal => goal.Marks);

    internal IEnumerable<Mark> MarksOf(RunPlayer player) =>
        Goals.Where(static goal => !goal.Holds).SelectMany(goal => goal.MarksOf(player));

    internal bool Watches(int number) => film == number && busy.Count > 0;

    /// <summary>Returns the levels whose units exist during a stage.</summary>
    internal static IEnumerable<string> LevelsOf(SubMission stage) => stage.presentationContents.OfType<StartLevel>()
        .Select(static level => level.levelGUID).Concat(stage.checkPoints.Select(static point => point.levelGuid))
        .Where(static guid => guid != "");

    internal IReadOnlyList<RunPlayer> Who(UserID who) => who < 0 ? players
        : [.. players.Where(player => run.Players.IndexOf(player) == (int)who)];

    internal void Begin()
    {
        MakeGoals();
        if (what.presentationContents.OfType<Cutscene>().FirstOrDefault() is not { } scene)
        {
            Show();
            return;
        }
        film = scene.cutsceneResourcePath;
        Await(run.Server.Tables.CutScene.GetValueOrDefault(film)?.seconds + Slack ?? 0);
        foreach (var player in players)
            run.Tell(player, notice => notice.CutsceneInfo = new MissionDisplayCutscene
            {
                CfgId = film, FadeoutColor = Color(scene.fadeOutcolor), FadeinMili = scene.fadeOutTime,
                FadeinColor = Color(scene.fadeIncolor),
                FadeoutMili = scene.fadeInTime,
            });
    }

    /// <summary>Resets the goals after the death of a single player, except for those whose progress remains.</summary>
    internal void Restart()
    {
        var before = Goals;
        MakeGoals();
        for (var i = 0; i < before.Length; i++)
            if (before[i].OutlastsDeath)
                Goals[i] = before[i];
        busy.Clear();
        foreach (var player in players)
            Show(player);
    }

    internal void Look()
    {
        if (busy.Count > 0 && (run.Server.Universe.Now > until
            || players.Exists(static player => player.Citizen != null) && !busy.Exists(static player => player.Citizen != null)))
            busy.Clear();
        if (!IsShown && busy.Count == 0)
            Show();
        foreach (var goal in Goals)
            goal.Look();
        // Marks disappear when their goal is reached, and change when a player gets into the vehicle.
        var marks = new HashCode();
        foreach (var mark in Marks)
            marks.Add((mark.On == null ? mark.Place : default, mark.On));
        if (!IsShown || marks.ToHashCode() == lastMarks)
            return;
        lastMarks = marks.ToHashCode();
        run.TellMarks();
    }

    internal void Hear(in Deed deed)
    {
        foreach (var goal in Goals)
            goal.Hear(deed);
    }

    internal void Drive(RunPlayer player, long time, Vector3 place)
    {
        foreach (var goal in Goals)
            goal.Drive(player, time, place);
    }

    /// <summary>
    /// Called when a player has finished the film or the conversation. Returns false if the player should be watching neither.
    /// </summary>
    internal bool Finish(RunPlayer player, int? number) => (IsShown ? number == null : number == film) && busy.Remove(player);

    internal void Forget(RunPlayer player)
    {
        players.Remove(player);
        busy.Remove(player);
    }

    internal void Close() => run.Close(this);

    /// <summary>Shows the player the goal, marks and levels of the stage, but not the conversation again.</summary>
    internal void Show(RunPlayer player)
    {
        TellLevels(player);
        run.Tell(player);
        run.TellMarks(player);
    }

    void Show()
    {
        IsShown = true;
        var talk = what.presentationContents.OfType<Dialogue>().FirstOrDefault();
        if (talk != null)
            Await(LongestTalk);
        foreach (var panel in what.presentationContents.OfType<UIPanel>())
            run.Open(panel, this);
        foreach (var hint in what.presentationContents.OfType<DynamicGoalHint>().Concat(HintsOfDeliveries()))
            run.Open(hint, this);
        foreach (var player in players)
        {
            TellLevels(player);
            run.Tell(player, notice =>
            {
                foreach (var content in what.presentationContents)
                    Add(notice, content);
            });
        }
    }

    /// <summary>Returns the clocks and counts that deliveries show by themselves, if their author has named them.</summary>
    IEnumerable<DynamicGoalHint> HintsOfDeliveries()
    {
        for (var i = 0; i < Goals.Length; i++)
            if (what.completionConditions[i] is DeliverGoods goods)
            {
                if (goods.TimeLimitBarName != "")
                    yield return new()
                    {
                        text = goods.TimeLimitBarName, variableName = "left", displayType = DisplayType.Timer, clearWhenNextTarget = true,
                    };
                if (goods.ProgressName != "")
                    yield return new()
                    {
                        text = goods.ProgressName, variableName = $"{i + 1}.count", displayType = DisplayType.Number,
                        totalValue = Goals[i].Most, clearWhenNextTarget = true,
                    };
            }
    }

    void TellLevels(RunPlayer player)
    {
        foreach (var level in LevelsOf(what))
            player.Push(SceneCmd.LevelTriggerInfoNtf, new LevelTriggerInfoNtf { TriggerGroupGuid = level });
    }

    static void Add(MissionDisplayNtf notice, PresentationContent content)
    {
        switch (content)
        {
            case StartCompletion title:
                notice.MainInfo = new() { MainTitle = title.mainTitle, SubTitle = title.subTitle };
                break;
            case StageHint hint:
                notice.SubInfo = new() { Text = hint.text };
                break;
            case HintText tip:
                notice.TipInfo = new() { Text = tip.text };
                break;
            case SMS message:
                notice.MessageInfo = new() { NpcCfgId = message.senderID, Text = message.text };
                break;
            case Dialogue talk:
                notice.DialogInfo = new() { DialogCfgId = talk.resourcePath, NeedShowPhone = talk.showTelephone, NpcCfgId = talk.callerID };
                break;
            case MinimapScale map:
                notice.MinimapInfo = new() { Scale = map.scale };
                break;
            case RaceStart:
                notice.RaceStart = new();
                break;
        }
    }

    void MakeGoals()
    {
        Goals = [.. what.completionConditions.Select(condition => Goal.Make(condition, this))];
        dangers = [.. what.failConditions.Select(condition => Goal.Make(condition, this))];
        successes = [.. what.successConditions.Select(condition => Goal.Make(condition, this))];
        lastMarks = 0;
    }

    void Await(double seconds)
    {
        busy.AddRange(players.Where(static player => player.Citizen != null));
        until = run.Server.Universe.Now + seconds;
    }

    static Protocol.Vector4 Color(System.Numerics.Vector4 color) => new() { X = color.X, Y = color.Y, Z = color.Z, W = color.W };
}
