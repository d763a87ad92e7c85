using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Begins a mission: shows its first films, and enters the first stages or those after a check point.</summary>
sealed partial class MissionRun
{
    /// <summary>Seconds after the length of the films at which the mission begins, even if a client hasn't reported their end.</summary>
    const double Slack = 10;

    /// <summary>Players who are still watching the first films.</summary>
    readonly List<RunPlayer> watching = [];

    /// <summary>Time on the server's clock, in seconds, at which the first films are over; 0 if there are none.</summary>
    double openingEnds;

    /// <summary>Number of the stage with which this run begins.</summary>
    int first;

    /// <summary>True if the players continue a mission that they have begun before.</summary>
    bool isContinued;

    /// <summary>True if the players see films first. Those who continue a mission have seen them before.</summary>
    bool HasOpening => !isContinued && Rules.missionStartCutsceneIds.Length > 0;

    /// <summary>
    /// Starts the mission at its first stage, or at one that was reached before. What the players have earned until then is passed on if
    /// the check point says so.
    /// </summary>
    internal void Begin(int stage = 1, CheckPointReached? from = null)
    {
        Server.Features.Get<Runs>().SendHome(roles);
        isContinued = stage != 1 || from != null;
        first = from?.Stage ?? (stage == 1 && Mission.main.nextStages is [var next, ..] ? next.nextStageID : stage);
        PutUp(Mission.units.Where(static unit => unit.stage == 0));
        foreach (var level in Mission.levels.Where(level => level.Guid == Mission.main.levelGUID))
            PutUp(level.units);
        whole = new RunStage(this, new SubMission(), Players);
        dangers = [.. Rules.missionFailConditions.Select(condition => Goal.Make(condition, whole))];
        victories = [.. Mission.main.completionConditions.Select(condition => Goal.Make(condition, whole))];
        always = [.. dangers, .. victories];
        limit = Rules.matchTimeLimit > 0 ? new Countdown(this, Rules.matchTimeLimit) : null;
        CheckPoint = from;
        from?.PassOn(Players);
        foreach (var player in Players)
            Welcome(player, isFirst: true);
        if (!HasOpening)
            EnterFirst();
        else
        {
            // Each player sees the films before the first stage begins.
            watching.AddRange(Players);
            openingEnds = Server.Universe.Now + Slack
                + Rules.missionStartCutsceneIds.Sum(film => Server.Tables.CutScene.GetValueOrDefault(film)?.seconds ?? 0);
        }
    }

    /// <summary>Enters the first stage, and all others that run at the same time.</summary>
    void EnterFirst()
    {
        var ways = Mission.stages.Where(static stage => !stage.isByChance).Select(static stage => stage.nextStages)
            .Prepend(Mission.main.nextStages);
        var together = ways.FirstOrDefault(next => Array.Exists(next, way => way.nextStageID == first))
            ?.Select(static way => way.nextStageID).ToArray() ?? [first];
        foreach (var number in together)
            Enter(number, [.. Players]);
    }

    /// <summary>Called when a player has finished the first films. Returns false if the player wasn't watching any.</summary>
    internal bool FinishOpening(RunPlayer player)
    {
        if (!watching.Remove(player))
            return false;
        if (player != Players[0])
            Tell(player, notice => notice.StartInfo = Title());
        return true;
    }

    /// <summary>Enters the first stage when all players have seen the films. Offline players don't delay the others.</summary>
    bool EndOpening()
    {
        if (watching.Exists(static player => player.Citizen != null) && Server.Universe.Now < openingEnds)
            return false;
        openingEnds = 0;
        EnterFirst();
        TellValues(isAll: true);
        return true;
    }
}
