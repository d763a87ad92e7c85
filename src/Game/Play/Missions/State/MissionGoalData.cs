using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>The countdowns, counts and rounds of the current goals. A message replaces all entries of the kinds that it contains.</summary>
public sealed class MissionGoalData
{
    public List<TimerWindowDisplayInfo> Timers { get; } = [];

    public List<MissionGoalCount> Counts { get; } = [];

    public List<MissionGoalRound> Rounds { get; } = [];

    public void UpdateData(MissionDisplayGoal goal)
    {
        Replace(Timers, goal.TimerList, static timer => !timer.IsDisappear, static (copy, timer) => copy.CloneFrom(timer));
        Replace(Counts, goal.CountList, static count => !count.IsDisappear, static (copy, count) => copy.CloneFrom(count));
        Replace(Rounds, goal.RoundList, static round => !round.IsDisappear, static (copy, round) => copy.CloneFrom(round));
    }

    public void Clear()
    {
        Timers.Clear();
        Counts.Clear();
        Rounds.Clear();
    }

    /// <summary>Replaces a list. Copies the entries, because the network layer reuses messages.</summary>
    static void Replace<T>(List<T> known, PBList<T> told, Func<T, bool> isShown, Action<T, T> copy) where T : class, PbObj, new()
    {
        if (told.Count == 0)
            return;
        known.Clear();
        foreach (var entry in told.Where(isShown))
        {
            var own = new T();
            copy(own, entry);
            known.Add(own);
        }
    }
}
