using CitySim.Roads;

namespace CitySim.Workshop;

/// <summary>Calculates the cycles of traffic lights. Opposite roads are green together, and the groups take turns.</summary>
public static class LightTimes
{
    /// <summary>Seconds for which each group is green.</summary>
    internal const float Green = 18;

    const float Yellow = 3, RedYellow = 1;
    const float Slot = RedYellow + Green + Yellow;

    /// <summary>Returns the group number of each road by its direction.</summary>
    public static int[] GroupsOf(Vector2[] directions)
    {
        var groups = new int[directions.Length];
        Array.Fill(groups, -1);
        var count = 0;
        for (var i = 0; i < groups.Length; i++)
        {
            if (groups[i] >= 0)
                continue;
            groups[i] = count;
            var opposite = Enumerable.Range(0, groups.Length).Where(other => groups[other] < 0)
                .Where(other => Vector2.Dot(directions[i], directions[other]) < -0.85f).DefaultIfEmpty(-1).First();
            if (opposite >= 0)
                groups[opposite] = count;
            count++;
        }
        return groups;
    }

    public static List<LightPhase> Cycle(int group, int count) => [.. new LightPhase[]
    {
        new(LightState.Red, group * Slot), new(LightState.RedYellow, RedYellow), new(LightState.Green, Green),
        new(LightState.Yellow, Yellow),
        new(LightState.Red, (count - 1 - group) * Slot),
    }.Where(static phase => phase.Duration > 0)];

    /// <summary>
    /// Returns the cycle of a turn arrow, which is as long as the cycle of the other lights on its road. The arrow is green for
    /// <paramref name="duration"/> seconds and begins <paramref name="later"/> seconds after their green, or before it if negative.
    /// </summary>
    public static List<LightPhase> Arrow(List<LightPhase> road, float later, float duration)
    {
        var length = road.Sum(static phase => phase.Duration);
        var start = road.TakeWhile(static phase => phase.State != LightState.Green).Sum(static phase => phase.Duration);
        var green = Math.Min(duration, length);
        return Shift([new(LightState.Green, green), new(LightState.Red, length - green)], start + later);
    }

    /// <summary>Returns the same cycle shifted by this many seconds, which can create a green wave.</summary>
    public static List<LightPhase> Shift(List<LightPhase> cycle, float seconds)
    {
        var length = cycle.Sum(static phase => phase.Duration);
        var left = ((-seconds % length) + length) % length;
        var (before, after) = (new List<LightPhase>(), new List<LightPhase>());
        foreach (var phase in cycle)
        {
            var cut = Math.Min(phase.Duration, left);
            left -= cut;
            before.Add(phase with { Duration = cut });
            after.Add(phase with { Duration = phase.Duration - cut });
        }
        return [.. after.Concat(before).Where(static phase => phase.Duration > 0)];
    }
}
