using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// Through all gates in their order, each for himself. It is over when all have come in, or a while after the third has, or of fewer the last but
/// one.
sealed class Race(PassGates track, RunStage stage) : Goal
{
    /// Milliseconds until "go", of which the last three are counted, and for who comes late.
    const long Countdown = 5000, LastCall = 30_000, LastCallAmongFriends = 90_000;
    const int Podium = 3;

    /// <summary>Of the time of a good driver, what nobody undercuts.</summary>
    const float Record = 0.4f;

    readonly Dictionary<RunPlayer, Racer> racers = [];
    long? closes;

    /// On the server's clock, in milliseconds.
    internal long Start { get; } = stage.Run.Server.Universe.Stamp + Countdown;

    internal override int Most => track.Gates.Length * track.Laps;

    internal override bool OutlastsDeath => true;

    /// Nobody waits for who has lost his connection.
    internal override bool Holds => Now >= closes
        || stage.Players.Any(HasArrived) && stage.Players.All(player => HasArrived(player) || player.Citizen == null);

    internal override IEnumerable<Mark> Marks => stage.Players.SelectMany(MarksOf);

    long Now => stage.Run.Server.Universe.Stamp;

    internal override int CountOf(RunPlayer player) => Find(player).Passed;

    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => HasArrived(player) ? [] : [SignAt(Find(player).Passed)];

    internal override string? HintFor(RunPlayer player) => HasArrived(player) ? "#Race_Arrived" : closes != null ? "#Race_Closes" : null;

    /// 0 before it begins, then the stopwatch runs until he has arrived: as screens know it.
    internal int ClockOf(RunPlayer player) => Now < Start ? 0 : HasArrived(player) ? 2 : 1;

    /// Milliseconds until it is too late to beat his own best time, and before he has one, that of a good driver.
    internal int ToBeat(RunPlayer player) =>
        (int)Math.Max((player.Best > 0 ? player.Best : track.Par) - (HasArrived(player) ? player.Time : Math.Max(Now - Start, 0)), 0);

    /// The moment counts at which he was nearest to the gate's middle, so that it doesn't matter how often he is heard.
    internal override void Drive(RunPlayer player, long time, Vector3 place)
    {
        var racer = Find(player);
        if (time >= Start && !HasArrived(player) && racer.Last is var (before, from))
        {
            var gate = GateAt(racer.Passed);
            var way = (place - from) with { Y = 0 };
            var share = way.LengthSquared() < 1e-6f ? 1 : Math.Clamp(Vector3.Dot((gate.Place - from) with { Y = 0 }, way) / way.LengthSquared(), 0, 1);
            if (share < 1 && ((gate.Place - from - way * share) with { Y = 0 }).Length() <= gate.Width / 2
                && CanBeAt(player, racer, time - Start))
            {
                racer.Way += WayTo(racer);
                racer.Passed++;
                if (HasArrived(player))
                    player.Time = before + (long)(share * (time - before)) - Start;
            }
        }
        racer.First ??= place;
        racer.Last = (time, place);
    }

    /// <summary>Returns whether his vehicle can have brought him to his next gate in so many milliseconds since the start.</summary>
    bool CanBeAt(RunPlayer player, Racer racer, long time) =>
        time >= (racer.Way + WayTo(racer)) / (player.Citizen?.Seat?.Vehicle.Limits ?? VehicleLimits.Of(default)).Cruise * 1000
        && (racer.Passed < Most - 1 || time >= track.Par * Record);

    /// <summary>Metres to his next gate from the one before, or from where he started.</summary>
    float WayTo(Racer racer)
    {
        var (gate, from) = (GateAt(racer.Passed), racer.Passed > 0 ? GateAt(racer.Passed - 1).Place : racer.First);
        return from == null ? 0 : MathF.Max(Vector3.Distance(from.Value, gate.Place) - gate.Width, 0);
    }

    internal override void Look()
    {
        var order = stage.Players.OrderByDescending(CountOf).ThenBy(player => HasArrived(player) ? player.Time : DistanceOf(player)).ToArray();
        for (var i = 0; i < order.Length; i++)
            (order[i].Rank, order[i].Score) = (i + 1, CountOf(order[i]));
        if (closes == null && order.Length > 1 && HasArrived(order[Math.Min(Podium, order.Length - 1) - 1]))
            closes = Now + (order.Length > Podium ? LastCall : LastCallAmongFriends);
        foreach (var player in order)
            if (HintFor(player) is { } hint && Find(player).Read != hint)
            {
                Find(player).Read = hint;
                stage.Run.Tell(player);
            }
    }

    /// The gate that he passed last, and the way to his next one in degrees; null before the first.
    internal (Vector3 Place, float Turn)? LastOf(RunPlayer player) =>
        Find(player).Passed is > 0 and var passed ? (GateAt(passed - 1).Place, TurnFrom(passed - 1)) : null;

    bool HasArrived(RunPlayer player) => Find(player).Passed == Most;

    /// Counted over all laps.
    Mark GateAt(int number) => stage.Run.MarkOf(track.Gates[number % track.Gates.Length]);

    /// It shows where to go from there.
    Mark SignAt(int number)
    {
        const float bend = 35;
        var turn = TurnFrom(number);
        var isAhead = MathF.Abs(MathF.IEEERemainder(turn - TurnFrom(number + Most - 1), 360)) < bend;
        return GateAt(number) with { Sign = number == Most - 1 ? MarkSign.Finish : isAhead ? MarkSign.Ahead : MarkSign.Turn, Turn = turn };
    }

    /// Towards the gate after it.
    float TurnFrom(int number)
    {
        var way = GateAt(number + 1).Place - GateAt(number).Place;
        return MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;
    }

    float DistanceOf(RunPlayer player) =>
        Find(player).Last is var (_, place) ? Vector3.Distance(place, GateAt(Find(player).Passed).Place) : float.MaxValue;

    Racer Find(RunPlayer player) => racers.TryGetValue(player, out var known) ? known : racers[player] = new Racer();

    sealed class Racer
    {
        internal int Passed;
        internal float Way;
        internal Vector3? First;
        internal string? Read;
        internal (long Time, Vector3 Place)? Last;
    }
}
