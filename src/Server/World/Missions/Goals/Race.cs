using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// A race through all gates in their order. It ends when all players have arrived. Once the first three have arrived, the others have
/// limited time; with two or three players, that applies to the last one.
/// </summary>
sealed class Race(PassGates track, RunStage stage) : Goal
{
    /// <summary>Milliseconds between the beginning of the stage and the start.</summary>
    const long Countdown = 5000;

    /// <summary>Milliseconds that the others have once the first three have arrived.</summary>
    const long LastCall = 30_000;

    /// <summary>Milliseconds that the last one of two or three players has once the others have arrived.</summary>
    const long LastCallAmongFriends = 90_000;

    /// <summary>Number of players who must arrive before the time of the others is limited.</summary>
    const int Podium = 3;

    /// <summary>
    /// Fastest possible time for the race, as a fraction of a good driver's time. An earlier arrival at the finish isn't counted.
    /// </summary>
    const float Record = 0.35f;

    readonly Dictionary<RunPlayer, Racer> racers = [];

    /// <summary>
    /// Unix time in milliseconds at which the race ends; null until enough players have arrived to limit the time of the others.
    /// </summary>
    long? closes;

    /// <summary>Unix time of the start, in milliseconds.</summary>
    internal long Start { get; } = stage.Run.Server.Universe.Stamp + Countdown;

    internal override int Most => track.Gates.Length * track.Laps;

    internal override bool OutlastsDeath => true;

    /// <summary>True if the race is over. It waits only a moment for players who have lost their connection.</summary>
    internal override bool Holds => Now >= closes || stage.Players.Any(HasArrived) && stage.Players.All(player =>
        HasArrived(player) || player.Citizen == null && !player.IsMissed(stage.Run.Server.Universe.Now));

    internal override IEnumerable<Mark> Marks => stage.Players.SelectMany(MarksOf);

    long Now => stage.Run.Server.Universe.Stamp;

    internal override int CountOf(RunPlayer player) => Find(player).Passed;

    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => HasArrived(player) ? [] : [SignAt(Find(player).Passed)];

    internal override string? HintFor(RunPlayer player) => HasArrived(player) ? "#Race_Arrived" : closes != null ? "#Race_Closes" : null;

    /// <summary>
    /// Returns the state of the stopwatch for clients: 0 before the start, 1 while it runs, 2 when the player has arrived.
    /// </summary>
    internal int ClockOf(RunPlayer player) => Now < Start ? 0 : HasArrived(player) ? 2 : 1;

    /// <summary>
    /// Returns the milliseconds left to beat the player's best time, or that of a good driver if the player has none. Negative while the
    /// countdown stands still: before the start, and when the player has arrived.
    /// </summary>
    internal int ToBeat(RunPlayer player)
    {
        var best = player.Best > 0 ? player.Best : track.Par;
        return (int)(HasArrived(player) ? -Math.Max(best - player.Time, 0) : Now < Start ? -best : Math.Max(best - (Now - Start), 0));
    }

    /// <summary>
    /// Counts a gate when the driver has passed it. The time is that of the nearest point to its middle, so it doesn't depend on how often
    /// the client reports.
    /// </summary>
    internal override void Drive(RunPlayer player, long time, Vector3 place)
    {
        var racer = Find(player);
        if (time >= Start && !HasArrived(player) && racer.Last is var (before, from))
        {
            var gate = GateAt(racer.Passed);
            var way = (place - from) with { Y = 0 };
            var share = way.LengthSquared() < 1e-6f ? 1
                : Math.Clamp(Vector3.Dot((gate.Place - from) with { Y = 0 }, way) / way.LengthSquared(), 0, 1);
            var earliest = EarliestFor(player, racer);
            if (share < 1 && ((gate.Place - from - way * share) with { Y = 0 }).Length() <= gate.Width / 2 && time - Start >= earliest)
            {
                (racer.Earliest, racer.PassedAt) = (earliest, time - Start);
                racer.Passed++;
                if (HasArrived(player))
                    player.Time = before + (long)(share * (time - before)) - Start;
            }
        }
        racer.First ??= place;
        racer.Last = (time, place);
    }

    /// <summary>
    /// Returns the earliest time at which the vehicle can reach the next gate, in milliseconds since the start. Time that a player has lost
    /// before can't be made up for, except for some seconds, because the last gate may have been reported late.
    /// </summary>
    double EarliestFor(RunPlayer player, Racer racer)
    {
        var speed = (player.Citizen?.Seat?.Vehicle.Limits ?? VehicleLimits.Of(default)).Cruise;
        var earliest = Math.Max(racer.Earliest, racer.PassedAt - Moves.Latest * 1000) + WayTo(racer) / speed * 1000;
        return racer.Passed < Most - 1 ? earliest : Math.Max(earliest, track.Par * Record);
    }

    /// <summary>Returns the distance in metres to the next gate, from the last one or the starting position.</summary>
    float WayTo(Racer racer)
    {
        var (gate, from) = (GateAt(racer.Passed), racer.Passed > 0 ? GateAt(racer.Passed - 1).Place : racer.First);
        return from == null ? 0 : MathF.Max(Vector3.Distance(from.Value, gate.Place) - gate.Width, 0);
    }

    internal override void Look()
    {
        var order = stage.Players.OrderByDescending(CountOf)
            .ThenBy(player => HasArrived(player) ? player.Time : DistanceOf(player)).ToArray();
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

    /// <summary>
    /// Returns the place of the last gate that the player has passed, and the direction to the next one in degrees. Null before the first
    /// gate.
    /// </summary>
    internal (Vector3 Place, float Turn)? LastOf(RunPlayer player) =>
        Find(player).Passed is > 0 and var passed ? (GateAt(passed - 1).Place, TurnFrom(passed - 1)) : null;

    bool HasArrived(RunPlayer player) => Find(player).Passed == Most;

    /// <summary>Returns a gate by its number, counted over all laps.</summary>
    Mark GateAt(int number) => stage.Run.MarkOf(track.Gates[number % track.Gates.Length]);

    /// <summary>Returns the mark of a gate, with a sign that shows the direction to the next one.</summary>
    Mark SignAt(int number)
    {
        const float bend = 35;
        var turn = TurnFrom(number);
        var isAhead = MathF.Abs(MathF.IEEERemainder(turn - TurnFrom(number + Most - 1), 360)) < bend;
        return GateAt(number) with { Sign = number == Most - 1 ? MarkSign.Finish : isAhead ? MarkSign.Ahead : MarkSign.Turn, Turn = turn };
    }

    /// <summary>Returns the direction from a gate to the next one, in degrees.</summary>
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
        /// <summary>Number of gates passed.</summary>
        internal int Passed;

        /// <summary>Earliest possible time at the last gate, in milliseconds since the start.</summary>
        internal double Earliest;

        /// <summary>Time at which the last gate was passed, in milliseconds since the start.</summary>
        internal long PassedAt;

        /// <summary>First position that the client has reported.</summary>
        internal Vector3? First;

        /// <summary>Last hint that was sent to the player.</summary>
        internal string? Read;
        internal (long Time, Vector3 Place)? Last;
    }
}
