using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// A mission that is played: by whom, and how far they are. It knows no rings, teams or rewards: whoever begins it gives it its players, and
/// hears of its end. All is asked with the door of the universe in hand.
sealed partial class MissionRun
{
    readonly List<RunStage> stages = [];

    /// Who waits at a stage until nobody is on his way to it any more.
    readonly Dictionary<int, HashSet<RunPlayer>> waiting = [];

    /// Seconds after their length at which films are over.
    const double Slack = 10;

    /// <summary>The time of the finish for whoever will never reach it.</summary>
    const int GivenUp = -1;

    /// <summary>The time of the finish for players who are still on the way when another one reads the result.</summary>
    const int StillPlaying = -2;

    readonly List<RunPlayer> watching = [];

    /// <summary>They stand in the results of the others, too.</summary>
    readonly List<RunPlayer> gaveUp = [];
    Goal[] dangers = [];
    double openingEnds;
    int first;

    internal MissionRun(GameServer server, Scene scene, MissionFile mission, uint unique, IEnumerable<RunPlayer> players)
    {
        Server = server;
        Scene = scene;
        Mission = mission;
        Unique = unique;
        Players = [.. players];
        foreach (var player in Players)
            roles.Add(player.Role);
    }

    /// Before he reads the result: what it has earned each of them is written into his Money and Exp.
    internal event Action<MissionRun>? Judged;

    /// He has read it: now it is paid.
    internal event Action<MissionRun>? Ended;

    /// A stage begins.
    internal event Action<MissionRun, int>? Advanced;

    internal GameServer Server { get; }

    internal Scene Scene { get; }

    internal MissionFile Mission { get; }

    /// Never used twice.
    internal uint Unique { get; }

    /// Team by team.
    internal List<RunPlayer> Players { get; }

    /// Null while it is played.
    internal RunResult? Result { get; private set; }

    /// The key of a text: why the players have failed, or what their designer says of how they have won.
    internal string Reason { get; private set; } = "";

    /// Seconds for which it has been played. It stands still while everybody is away.
    internal double Time { get; private set; }

    internal int Deaths { get; private set; }

    internal IReadOnlyList<RunStage> Stages => stages;

    /// What others have done before, for goals that ask it.
    internal Func<RunPlayer, int, bool> HasDone { get; init; } = static (_, _) => false;

    MissionProperties Rules => Mission.main.missionProperties;

    /// From the first stage, or from the one that it had reached.
    internal void Begin(int stage = 1)
    {
        Server.Features.Get<Runs>().SendHome(roles);
        PutUp(0);
        dangers = [.. Rules.missionFailConditions.Select(condition => Goal.Make(condition, new RunStage(this, new SubMission(), Players)))];
        foreach (var player in Players)
            Welcome(player, isFirst: true);
        first = stage;
        if (Rules.missionStartCutsceneIds.Length == 0 || stage > 1)
            Enter(stage, Players);
        else
        {
            // They see the films first, each for himself.
            watching.AddRange(Players);
            openingEnds = Server.Universe.Now + Slack
                + Rules.missionStartCutsceneIds.Sum(film => Server.Tables.CutScene.GetValueOrDefault(film)?.seconds ?? 0);
        }
    }

    /// He has seen the films before it. False when there are none.
    internal bool FinishOpening(RunPlayer player)
    {
        if (!watching.Remove(player))
            return false;
        if (player != Players[0])
            Tell(player, notice => notice.StartInfo = Title());
        return true;
    }

    /// Ten times a second, of which so many seconds have passed.
    internal void Tick(double seconds)
    {
        if (Result != null)
            return;
        if (openingEnds > 0)
        {
            // No clock runs before they have seen it. Who is away keeps nobody waiting.
            if (watching.Exists(static player => player.Citizen != null) && Server.Universe.Now < openingEnds)
                return;
            openingEnds = 0;
            Enter(first, [.. Players]);
            TellValues(isAll: true);
        }
        if (Players.Exists(static player => player.Citizen != null))
            Time += seconds;
        LeadUnits();
        foreach (var danger in dangers)
            danger.Look();
        // Who only has to listen any more can't fail.
        var ended = stages.Exists(static stage => stage.Goals.Length > 0) ? Array.Find(dangers, static danger => danger.Holds) : null;
        if ((ended ?? stages.Select(static stage => stage.Danger).FirstOrDefault(static danger => danger != null))
            is { } happened)
        {
            End(RunResult.Failed, happened switch
            {
                Countdown => "#Mission_TooLate", TooManyDeaths => "#Mission_TooManyDeaths", OutOfArea => "#Mission_TooFar",
                PlayersInArea => "#Mission_Seen", _ => "#Mission_WentWrong",
            });
            return;
        }
        for (var i = 0; i < stages.Count && Result == null; i++)
        {
            var stage = stages[i];
            stage.Look();
            if (stage.IsLost)
                End(RunResult.Failed, stage.IsTooLate ? "#Mission_TooLate" : "#Mission_Lost");
            else if (stage.IsComplete)
            {
                Complete(stage);
                i = -1;
            }
        }
        if (Result != null)
            return;
        TellValues();
        TellGoals();
    }

    /// Something that it has put up was touched, taken or killed.
    internal void Hear(DeedKind kind, ulong by, SceneEntity what)
    {
        if (Result != null)
            return;
        var deed = new Deed(kind, Players.Find(player => player.Citizen?.Entity == by), what);
        foreach (var danger in dangers)
            danger.Hear(deed);
        foreach (var stage in stages)
            stage.Hear(deed);
    }

    internal void Drive(RunPlayer player, long time, Vector3 place)
    {
        foreach (var stage in stages)
            if (stage.Players.Contains(player))
                stage.Drive(player, time, place);
    }

    internal void Fail(string reason) => End(RunResult.Failed, reason);

    /// Somebody is back: after a lost connection, or from the hospital.
    internal void Return(RunPlayer player, Citizen citizen)
    {
        player.Citizen = citizen;
        ForgetGoals(player);
        Welcome(player, isFirst: false);
        foreach (var stage in stages)
            if (stage.Players.Contains(player))
                stage.Show(player);
    }

    /// He goes on from the beginning of his stage. Who has friends there finds them where they are.
    internal void Revive(RunPlayer player)
    {
        if (Players.Count == 1)
            stages.ForEach(static stage => stage.Restart());
        else
            Return(player, player.Citizen!);
    }

    /// In a match everybody is put back onto the track, and nobody spoils it for the others.
    internal void CountDeath()
    {
        if (++Deaths > Rules.teamLifeLimit && Rules.dungeonId == 0)
            Fail("#Mission_TooManyDeaths");
    }

    /// It is over, and somebody is back who hasn't read how.
    internal void TellEnd(RunPlayer player, Citizen citizen)
    {
        player.Citizen = citizen;
        Welcome(player, isFirst: false);
        TellResult(player);
        Dismiss(player);
    }

    /// He doesn't play any more. The others go on.
    internal void Leave(RunPlayer player)
    {
        if (!Players.Contains(player))
            return;
        Players.Remove(player);
        (player.Rank, player.Time) = (0, GivenUp);
        gaveUp.Add(player);
        Dismiss(player);
        foreach (var other in Players)
            other.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)TipReason.GaveUp, ParamList = { player.Name } });
        roles.Remove(player.Role);
        watching.Remove(player);
        foreach (var stage in stages)
            stage.Forget(player);
        if (Players.Count == 0)
            End(RunResult.Left, "");
        else
            TellPlayers();
    }

    void Complete(RunStage stage)
    {
        if (!stage.HasSucceeded)
        {
            End(RunResult.Failed, "#Mission_WentWrong");
            return;
        }
        if (stage.What.presentationContents.OfType<VictoryDefeatOutcome>().FirstOrDefault() is { } outcome)
        {
            End(outcome.result == OutcomeType.Defeat ? RunResult.Failed : RunResult.Won, outcome.text);
            return;
        }
        // Another way that the same players could have gone is closed now.
        foreach (var other in stages.FindAll(other => other == stage || other.Players.Intersect(stage.Players).Any()))
        {
            stages.Remove(other);
            other.Close();
        }
        foreach (var next in WaysOn(stage.What))
        {
            var players = next.nextStageUserID.Contains(PlayerID.AllPlayerInStage) ? stage.Players
                : [.. stage.Players.Where(player => next.nextStageUserID.Contains((PlayerID)Players.IndexOf(player)))];
            if (!waiting.TryGetValue(next.nextStageID, out var there))
                waiting[next.nextStageID] = there = [];
            there.UnionWith(players);
        }
        foreach (var (number, players) in waiting.ToArray())
            if (!stages.Exists(running => running.What.nextStages.Any(next => next.nextStageID == number)))
            {
                waiting.Remove(number);
                Enter(number, [.. players]);
            }
        if (stages.Count == 0)
            End(RunResult.Won, "");
    }

    /// Who has done it before is surprised again.
    NextStage[] WaysOn(SubMission what) => !what.isByChance ? what.nextStages
        : [what.nextStages[HasDone(Players[0], Mission.Number) ? 1 + (int)(Unique % (what.nextStages.Length - 1)) : 0]];

    void Enter(int number, IReadOnlyList<RunPlayer> players)
    {
        if (players.Count == 0 || Array.Find(Mission.stages, stage => stage.missionID == number) is not { } what)
            return;
        PutUp(number);
        var stage = new RunStage(this, what, players);
        stages.Add(stage);
        Advanced?.Invoke(this, number);
        stage.Begin();
    }

    void End(RunResult result, string reason)
    {
        if (Result != null)
            return;
        (Result, Reason) = (result, reason);
        Log.Info($"Mission {Mission.Number} of {string.Join(", ", Players.Select(static player => player.Name))}: {result} {reason} after {Time:0} s");
        foreach (var stage in stages)
            stage.Close();
        stages.Clear();
        Judged?.Invoke(this);
        foreach (var player in Players)
            TellResult(player);
        Ended?.Invoke(this);
        foreach (var player in Players)
            Dismiss(player);
        TakeDown();
    }
}
