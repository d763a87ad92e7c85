namespace City.Streets;

/// <summary>The use of all kerbs: parked cars, free places and bus stops.</summary>
sealed class KerbPlan
{
    /// <summary>Distance in metres between two parked cars. A van has 1.5 m left to drive off.</summary>
    const float Step = 7.2f;

    /// <summary>Distance in metres between the kerb and the middle of a parked car.</summary>
    const float Beside = 1.15f;

    /// <summary>Distance in metres from a bus stop to the next gate or parked car.</summary>
    const float StopRoom = 13;

    /// <summary>Distance in metres from a gate to the next parked car.</summary>
    const float GateRoom = 7;

    readonly HashSet<Arm> stops;

    KerbPlan(HashSet<Arm> stops) => this.stops = stops;

    internal List<KerbPlace> Places { get; } = [];

    internal static KerbPlan Make(StreetPlan plan)
    {
        var kerbs = new KerbPlan([.. Loops.Buses(plan).SelectMany(static loop => loop.Where((_, i) => i % 3 == 1))]);
        foreach (var block in plan.Blocks.Where(block => block.Use is not BlockUse.Plaza))
        {
            var gates = CarPark.GatesOf(block);
            for (var i = 0; i < block.Kerb.Length; i++)
                if (block.Roads[i].Points.Length == 2)
                    kerbs.Fill(block.Kerb[i], block.Kerb[(i + 1) % block.Kerb.Length], block.Roads[i], gates, Seeds.For(block.Id, 40 + i));
        }
        return kerbs;
    }

    /// <summary>Reserves a place before the door of each garage for a frame in which cars are tuned.</summary>
    internal void PutFrames(IEnumerable<Vector2> doors)
    {
        foreach (var door in doors)
        {
            var i = Enumerable.Range(0, Places.Count).Where(i => Places[i].Use == KerbUse.Free)
                .MinBy(i => Vector2.DistanceSquared(Places[i].Place, door));
            Places[i] = Places[i] with { Use = KerbUse.Frame };
        }
    }

    void Fill(Vector2 from, Vector2 to, Road road, Vector2[] gates, Random random)
    {
        var length = Vector2.Distance(from, to);
        var along = Vector2.Normalize(to - from);
        var outward = new Vector2(along.Y, -along.X);
        // Traffic keeps to the right, so it passes the kerb in the opposite direction of the block's outline.
        var arm = Vector2.Dot(road.Start.Direction, along) < 0 ? road.Start : road.End;
        // The stop is as near to the middle of the side as gates allow.
        var stop = stops.Contains(arm) && length > 50
            ? Enumerable.Range(0, 30).Select(i => length / 2 + (i % 2 == 0 ? i : -i))
            .FirstOrDefault(at => !gates.Any(gate => Vector2.Distance(gate, from + along * at) < StopRoom))
            : 0;
        if (stop > 0)
            Places.Add(new KerbPlace(arm, from + along * stop + outward * Beside, -along, KerbUse.Stop));
        for (var at = 15f; at < length - 15; at += Step)
        {
            var isTaken = random.NextSingle() < 0.55f;
            var shift = random.Between(-0.4f, 0.4f);
            var place = from + along * (at + shift) + outward * Beside;
            if (stop > 0 && MathF.Abs(at - stop) < StopRoom || gates.Any(gate => Vector2.Distance(gate, place) < GateRoom))
                continue;
            Places.Add(new KerbPlace(arm, place, -along, isTaken ? KerbUse.Car : KerbUse.Free));
        }
    }
}
