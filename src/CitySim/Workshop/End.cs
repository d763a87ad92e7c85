using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// Where a road may begin at a crossroad.
sealed class End
{
    internal required int Segment { get; init; }

    internal required Vector3 Position { get; init; }

    /// Away from the crossroad.
    internal required Vector2 Outward { get; init; }

    internal int In { get; set; }

    internal int Out { get; set; }

    internal bool HasCrosswalk { get; init; }

    internal float DividerWidth { get; init; }

    internal int LeftTurns { get; init; } = 1;

    internal int RightTurns { get; init; } = 1;

    internal bool MayTurnBack { get; init; }

    internal Road? Road { get; set; }

    internal TrafficNode Node { get; set; } = null!;

    /// On the pavement, as one looks away from the crossroad. Null where nobody walks.
    internal PedestrianNode? AtLeft { get; set; }

    internal PedestrianNode? AtRight { get; set; }

    internal Vector2 Place => new(Position.X, Position.Z);

    internal float HalfWidth(float laneWidth) => ((In + Out) * laneWidth + Divider) / 2;

    /// One-way roads have none.
    internal float Divider => In > 0 && Out > 0 ? DividerWidth : 0;
}
