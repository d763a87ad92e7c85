using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Sends the goals that appear as clocks, counts or rows of points, whenever one of them changes for a player.</summary>
sealed partial class MissionRun
{
    /// <summary>Milliseconds by which a clock may differ before it is sent again. Clients continue clocks by themselves.</summary>
    const int ClockSlack = 700;

    /// <summary>The goals that were shown so far. Clients know them by their place in this list, counted from 1.</summary>
    readonly List<(RunStage Stage, DynamicGoalHint What)> goalHints = [];

    /// <summary>Values that were sent last, by player and goal. For clocks, the time at which they end.</summary>
    readonly Dictionary<(RunPlayer, int), long> toldGoals = [];

    /// <summary>Shows a goal of a stage. If the stage has begun before, the goal takes its old place.</summary>
    internal void Open(DynamicGoalHint hint, RunStage stage)
    {
        if (goalHints.FindIndex(known => known.What == hint) is >= 0 and var place)
            goalHints[place] = (stage, hint);
        else
            goalHints.Add((stage, hint));
    }

    /// <summary>Forgets what was sent to a player, since a client that reconnects has lost it.</summary>
    void ForgetGoals(RunPlayer player)
    {
        for (var i = 0; i < goalHints.Count; i++)
            toldGoals.Remove((player, i));
    }

    void TellGoals()
    {
        if (goalHints.Count == 0)
            return;
        foreach (var player in Players)
        {
            var hasChanged = false;
            for (var i = 0; i < goalHints.Count; i++)
                hasChanged |= HasChanged(player, i);
            if (hasChanged)
                Tell(player, notice => notice.GoalInfo = Describe(player));
        }
    }

    bool IsOver(int hint) => goalHints[hint].What.clearWhenNextTarget && !stages.Contains(goalHints[hint].Stage);

    int ValueFor(RunPlayer player, int hint) =>
        Read(goalHints[hint].What.variableName, goalHints[hint].Stage)?.ElementAtOrDefault(Players.IndexOf(player)) ?? 0;

    bool HasChanged(RunPlayer player, int hint)
    {
        var isClock = goalHints[hint].What.displayType == DisplayType.Timer;
        var now = IsOver(hint) ? -1 : ValueFor(player, hint) + (isClock ? Server.Universe.Stamp : 0);
        if (toldGoals.TryGetValue((player, hint), out var last) && Math.Abs(last - now) <= (isClock ? ClockSlack : 0))
            return false;
        toldGoals[(player, hint)] = now;
        return true;
    }

    /// <summary>Describes all goals. Each message replaces what the client knew before.</summary>
    MissionDisplayGoal Describe(RunPlayer player)
    {
        var told = new MissionDisplayGoal();
        for (var i = 0; i < goalHints.Count; i++)
        {
            var (_, what) = goalHints[i];
            var (id, isOver, value) = (i + 1, IsOver(i), ValueFor(player, i));
            switch (what.displayType)
            {
                case DisplayType.Timer:
                    told.TimerList.Add(new TimerWindowDisplayInfo
                    {
                        Id = (ulong)id, IsDisappear = isOver, DurationMili = value, StartTimestampMili = Server.Universe.Stamp,
                        Mode = TimerMode.Once, Title = what.text,
                    });
                    break;
                case DisplayType.Number:
                    told.CountList.Add(new MissionGoalCount
                        { Id = id, IsDisappear = isOver, CurCount = value, MaxCount = what.totalValue, Text = what.text });
                    break;
                case DisplayType.RoundPoint:
                    told.RoundList.Add(new MissionGoalRound
                    {
                        Id = id, IsDisappear = isOver, HasCount = value, FinishCount = value, TotalCount = what.totalValue,
                        Text = what.text,
                    });
                    break;
            }
        }
        return told;
    }
}
