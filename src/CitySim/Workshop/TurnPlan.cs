namespace CitySim.Workshop;

/// <summary>
/// Decides which lanes are connected at a crossroad: all lanes lead straight on, the outermost ones to the right, and the innermost ones to
/// the left. Roads can also have lanes only for left turns.
/// </summary>
public static class TurnPlan
{
    /// <summary>Angle in degrees below which a turn counts as straight on.</summary>
    public const float Straight = 35;

    /// <summary>Returns the turns from all lanes of a road. A lane without any turn gets the one with the smallest angle.</summary>
    public static IEnumerable<LaneTurn> From(RoadArm[] arms, int from)
    {
        var own = arms[from];
        var others = Enumerable.Range(0, arms.Length).Where(i => i != from && arms[i].LanesOut > 0).ToArray();
        if (others.Length == 0)
            yield break;
        var leftLanes = own.HasLeftLanes && own.LeftTurns < own.LanesIn && Array.Exists(others, to => Angle(own, arms[to]) <= -Straight)
            ? own.LeftTurns : 0;
        for (var lane = 0; lane < own.LanesIn; lane++)
        {
            var isUsed = false;
            foreach (var to in others)
                if (Angle(own, arms[to]) is var angle && (MathF.Abs(angle) < Straight && lane >= leftLanes
                    || angle >= Straight && lane >= own.LanesIn - own.RightTurns || angle <= -Straight && lane < own.LeftTurns))
                {
                    yield return Into(arms, from, lane, to);
                    isUsed = true;
                }
            if (!isUsed)
                yield return Into(arms, from, lane, others.MinBy(to => MathF.Abs(Angle(own, arms[to]))));
        }
    }

    /// <summary>Returns additional turns to lanes that no planned turn reaches.</summary>
    public static IEnumerable<(int From, LaneTurn Turn)> Missing(RoadArm[] arms, IEnumerable<LaneTurn> planned)
    {
        var reached = planned.Select(static turn => (turn.To, turn.TargetLane)).ToHashSet();
        for (var to = 0; to < arms.Length; to++)
            for (var lane = 0; lane < arms[to].LanesOut; lane++)
                if (!reached.Contains((to, lane)) && Enumerable.Range(0, arms.Length).Where(i => i != to && arms[i].LanesIn > 0)
                    .OrderBy(i => MathF.Abs(Angle(arms[i], arms[to]))).Select(static i => (int?)i).FirstOrDefault() is { } from)
                    yield return (from, new LaneTurn(Math.Min(lane, arms[from].LanesIn - 1), to, lane, Angle(arms[from], arms[to])));
    }

    /// <summary>Returns the turn from a lane to another road. If several lanes turn, they keep their order.</summary>
    static LaneTurn Into(RoadArm[] arms, int from, int lane, int to)
    {
        var (own, other, angle) = (arms[from], arms[to], Angle(arms[from], arms[to]));
        var target = MathF.Abs(angle) < Straight ? lane
            : angle > 0 ? other.LanesOut - 1 - (own.RightTurns > 1 ? own.LanesIn - 1 - lane : 0)
            : own.LeftTurns > 1 ? lane : 0;
        return new LaneTurn(lane, to, Math.Clamp(target, 0, other.LanesOut - 1), angle);
    }

    /// <summary>Returns the angle in degrees by which a car turns on its way from one road to another; positive is to the right.</summary>
    internal static float Angle(in RoadArm from, in RoadArm to)
    {
        var heading = -from.Direction;
        return MathF.Atan2(-Curves.Cross(heading, to.Direction), Vector2.Dot(heading, to.Direction)) * Angles.ToDegrees;
    }
}
