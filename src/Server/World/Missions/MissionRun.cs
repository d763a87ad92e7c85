using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// One mission being played: its players and their progress. The feature that starts it chooses the players, and handles the reward when it
/// ends. Lock Universe.Door before using it.
/// </summary>
sealed partial class MissionRun
{
    /// <summary>
    /// Minimum length in seconds of a stage that only absent players have. Stages can lead back to earlier ones, which would otherwise
    /// begin again and again.
    /// </summary>
    const double Shortest = 5;

    readonly List<RunStage> stages = [];

    /// <summary>
    /// Players who wait for the others at the beginning of a stage, by the number of the stage. It begins when no running stage leads to it
    /// any more.
    /// </summary>
    readonly Dictionary<int, HashSet<RunPlayer>> waiting = [];

    /// <summary>Players who have given up. They still appear in the results.</summary>
    readonly List<RunPlayer> gaveUp = [];

    /// <summary>Conditions that make the mission fail.</summary>
    Goal[] dangers = [];

    /// <summary>Conditions that win the whole mission, whatever its stages still ask for. Usually there are none.</summary>
    Goal[] victories = [];

    /// <summary>All conditions of both kinds.</summary>
    Goal[] always = [];

    /// <summary>The time limit of the mission; null if it has none.</summary>
    Countdown? limit;

    /// <summary>Holds the players for those conditions. It isn't a stage that anybody plays.</summary>
    RunStage? whole;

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

    /// <summary>Raised before the players see the result. Handlers set Money and Exp of each player.</summary>
    internal event Action<MissionRun>? Judged;

    /// <summary>Raised after the players have been sent the result. Handlers pay them.</summary>
    internal event Action<MissionRun>? Ended;

    /// <summary>Raised when a stage begins, with its number.</summary>
    internal event Action<MissionRun, int>? Advanced;

    internal GameServer Server { get; }

    internal Scene Scene { get; }

    internal MissionFile Mission { get; }

    /// <summary>A number that no other run of a mission ever gets.</summary>
    internal uint Unique { get; }

    /// <summary>Players, sorted by team.</summary>
    internal List<RunPlayer> Players { get; }

    /// <summary>Null while the mission is being played.</summary>
    internal RunResult? Result { get; private set; }

    /// <summary>Key of the text that explains the result: why the players have failed, or the designer's words for this victory.</summary>
    internal string Reason { get; private set; } = "";

    /// <summary>Seconds for which the mission has been played. Stands still while all players are offline.</summary>
    internal double Time { get; private set; }

    /// <summary>The last check point that the players have reached; null if there is none.</summary>
    internal CheckPointReached? CheckPoint { get; private set; }

    internal int Deaths { get; private set; }

    internal IReadOnlyList<RunStage> Stages => stages;

    /// <summary>Tells whether a player has won a certain mission before.</summary>
    internal Func<RunPlayer, int, bool> HasDone { get; init; } = static (_, _) => false;

    /// <summary>
    /// Tells whether the mission waits for a player. It doesn't for one who has been offline for a while, unless all are: a mission never
    /// goes on without anybody.
    /// </summary>
    internal bool Awaits(RunPlayer player) => player.Citizen != null || player.IsMissed(Server.Universe.Now)
        || !Players.Exists(static other => other.Citizen != null);

    MissionProperties Rules => Mission.main.missionProperties;

    /// <summary>
    /// Returns the milliseconds that a player has needed so far. In a race with gates that is the time from the start to the finish, and 0
    /// for players who haven't arrived.
    /// </summary>
    internal int TimeOf(RunPlayer player) =>
        Rules.missionType == MissionType.Race && player.Rank > 0 ? (int)player.Time : (int)(Time * 1000);

    /// <summary>Called ten times a second, with the seconds that have passed since the last call.</summary>
    internal void Tick(double seconds)
    {
        if (Result != null)
            return;
        // No clock runs while players are watching.
        if (openingEnds > 0 && !EndOpening())
            return;
        if (Players.Exists(static player => player.Citizen != null))
            Time += seconds;
        LeadUnits();
        foreach (var goal in always)
            goal.Look();
        if (victories.Length > 0 && Array.TrueForAll(victories, static goal => goal.Holds))
        {
            End(RunResult.Won, "");
            return;
        }
        if (limit is { Holds: true })
        {
            // In a match, the time only ends the play: whoever has arrived or delivered something has won.
            var hasResult = Rules.dungeonId != 0 && Players.Exists(static player => player.Time > 0 || player.Delivered > 0);
            End(hasResult ? RunResult.Won : RunResult.Failed, hasResult ? "" : "#Mission_TooLate");
            return;
        }
        // A stage without goals has only a conversation left, so the players can't fail any more.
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
        // A stage that begins now is looked at next time: stages may lead back to earlier ones, and would never let this loop end.
        foreach (var stage in stages.ToArray())
            if (Result == null && stages.Contains(stage))
                Look(stage);
        if (Result != null)
            return;
        TellValues();
        TellGoals();
    }

    /// <summary>Called when a unit of the mission was touched, taken or killed.</summary>
    internal void Hear(DeedKind kind, ulong by, SceneEntity what)
    {
        if (Result != null)
            return;
        var deed = new Deed(kind, Players.Find(player => player.Citizen?.Entity == by), what);
        foreach (var goal in always)
            goal.Hear(deed);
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

    /// <summary>Shows the mission to a player who has reconnected, or comes back from the hospital.</summary>
    internal void Return(RunPlayer player, Citizen citizen)
    {
        player.Citizen = citizen;
        ForgetGoals(player);
        Welcome(player, isFirst: false);
        foreach (var stage in stages)
            if (stage.Players.Contains(player))
                stage.Show(player);
    }

    /// <summary>Lets a player continue after dying. A single player restarts the stage; in a team the others go on meanwhile.</summary>
    internal void Revive(RunPlayer player)
    {
        if (Players.Count == 1)
            stages.ForEach(static stage => stage.Restart());
        else
            Return(player, player.Citizen!);
    }

    /// <summary>
    /// Counts the death of a player, and ends the mission if there were too many. Deaths in a match never do: its players are put back onto
    /// the track.
    /// </summary>
    internal void CountDeath()
    {
        if (++Deaths > Rules.teamLifeLimit && Rules.dungeonId == 0)
            Fail("#Mission_TooManyDeaths");
    }

    /// <summary>Shows the result to a player who was offline when the mission ended.</summary>
    internal void TellEnd(RunPlayer player, Citizen citizen)
    {
        player.Citizen = citizen;
        Welcome(player, isFirst: false);
        TellResult(player);
        Dismiss(player);
    }

    /// <summary>Removes a player who has given up. The others continue.</summary>
    internal void Leave(RunPlayer player)
    {
        if (!Players.Contains(player))
            return;
        Players.Remove(player);
        (player.Rank, player.Time) = (0, RaceTimes.GivenUp);
        gaveUp.Add(player);
        Dismiss(player);
        foreach (var other in Players)
            other.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)TipReason.GaveUp, ParamList = { player.Name } });
        watching.Remove(player);
        whole?.Forget(player);
        foreach (var there in waiting.Values)
            there.Remove(player);
        foreach (var stage in stages)
            stage.Forget(player);
        if (Players.Count == 0)
        {
            End(RunResult.Left, "");
            return;
        }
        // The others need the vehicles of the mission, and the player no longer sees them.
        if (player.Citizen is { Seat.Vehicle: var car } rider && HasPutUp(car))
            Server.Features.Get<Vehicles>().PutOut(rider);
        roles.Remove(player.Role);
        TellPlayers();
        // Nobody can complete a stage that only this player had, so the others don't wait for it.
        if (stages.Find(static stage => stage.Players.Count == 0) is { } left)
            Leave(left);
    }

    /// <summary>Lets players go on who have completed their stage, and those who are absent.</summary>
    void Look(RunStage stage)
    {
        stage.Look();
        if (!stage.Players.Any(Awaits))
        {
            // The others don't wait for a stage that only absent players have. Nobody wins or loses by it.
            if (Server.Universe.Now - stage.BegunAt >= Shortest)
                Leave(stage);
        }
        else if (stage.IsLost)
            End(RunResult.Failed, stage.IsTooLate ? "#Mission_TooLate" : "#Mission_Lost");
        else if (stage.IsComplete)
            Complete(stage);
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
        Leave(stage);
    }

    /// <summary>Ends a stage, and lets its players go on to the next ones.</summary>
    void Leave(RunStage stage)
    {
        // Several stages can run at once as alternatives. When players have completed one of them, their other stages end too.
        var done = stage.What.allPlayerNextLevel && stage.Players.Any(Awaits) ? Players : stage.Players;
        foreach (var other in stages.FindAll(other => other == stage || other.Players.Intersect(done).Any()))
        {
            stages.Remove(other);
            other.Close();
        }
        foreach (var there in waiting.Values)
            there.ExceptWith(done);
        // Players who are absent or have given up take nobody along who has a stage of his own, or waits for one.
        var together = !stage.What.allPlayerNextLevel ? stage.Players
            : Players.FindAll(player => !stages.Exists(other => other.Players.Contains(player))
                && !waiting.Values.Any(there => there.Contains(player)));
        foreach (var next in WaysOn(stage.What))
        {
            var players = next.nextStageUserID.Contains(PlayerID.AllPlayerInStage) ? together
                : [.. together.Where(player => next.nextStageUserID.Contains((PlayerID)Players.IndexOf(player)))];
            if (!waiting.TryGetValue(next.nextStageID, out var there))
                waiting[next.nextStageID] = there = [];
            there.UnionWith(players);
        }
        GoOn();
    }

    /// <summary>Begins the stages for which players wait, if no running stage leads there. Without any, the mission is won.</summary>
    void GoOn()
    {
        // The units of the last stage stay until the result is known.
        if (stages.Count + waiting.Count > 0)
            TakeDownLevels();
        foreach (var (number, players) in waiting.ToArray())
            if (!stages.Exists(running => running.What.nextStages.Any(next => next.nextStageID == number)))
            {
                waiting.Remove(number);
                Enter(number, [.. players]);
            }
        if (stages.Count == 0)
            End(RunResult.Won, "");
    }

    /// <summary>
    /// Returns the stages that follow. If the mission chooses one by chance, players get the first when they play the mission for the first
    /// time, and a random one of the others after they have won it.
    /// </summary>
    NextStage[] WaysOn(SubMission what)
    {
        if (!what.isByChance)
            return what.nextStages;
        var others = what.nextStages.Length - 1;
        return [what.nextStages[others > 0 && HasDone(Players[0], Mission.Number) ? 1 + (int)(Unique % others) : 0]];
    }

    void Enter(int number, IReadOnlyList<RunPlayer> players)
    {
        if (players.Count == 0 || Array.Find(Mission.stages, stage => stage.missionID == number) is not { } what)
            return;
        var stage = new RunStage(this, what, players);
        // When a stage begins again, units that are still there stay. The others are replaced.
        TakeDown(put => put.What.stage == number && (put.Unit.IsGone || put.Unit.Vitals is { IsDead: true }));
        PutUp(Mission.units.Where(unit => unit.stage == number && !units.Exists(put => put.What == unit)));
        PutUpLevels(what);
        stages.Add(stage);
        if (what.hasCheckPoint && CheckPoint?.Stage != number)
            CheckPoint = new(what, Players);
        Advanced?.Invoke(this, number);
        stage.Begin();
    }

    void End(RunResult result, string reason)
    {
        if (Result != null)
            return;
        (Result, Reason) = (result, reason);
        var names = string.Join(", ", Players.Concat(gaveUp).Select(static player => player.Name));
        var where = string.Join(", ", stages.Select(static stage => stage.What.showName).Where(static name => name != ""));
        Log.Info($"Mission {Mission.Number} of {names}: {result}{(reason == "" ? "" : $" ({reason})")} after {Time:0} s"
            + (where == "" ? "" : $" at stage {where}"));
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
