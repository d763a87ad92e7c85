using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>A place at a crossroad where a road can begin.</summary>
sealed class End
{
    internal required int Segment { get; init; }

    internal required Vector3 Position { get; set; }

    /// <summary>Direction away from the crossroad.</summary>
    internal required Vector2 Outward { get; init; }

    internal int In { get; set; }

    internal int Out { get; set; }

    /// <summary>Whether the road has pavements here.</summary>
    internal bool HasPavement { get; set; } = true;

    /// <summary>Whether there is a crosswalk if the road has pavements.</summary>
    internal bool HasCrosswalk { get; set; }

    internal bool IsCrossed => HasPavement && HasCrosswalk;

    internal required CrosswalkSettings Crosswalk { get; init; }

    internal required float LaneWidth { get; init; }

    internal float DividerWidth { get; init; }

    internal int LeftTurns { get; init; } = 1;

    internal int RightTurns { get; init; } = 1;

    internal bool MayTurnBack { get; init; }

    /// <summary>Ways from here that were drawn by hand; they replace all others.</summary>
    internal IReadOnlyList<PathData> Paths { get; init; } = [];

    /// <summary>Settings of the road's lights; null for the usual ones.</summary>
    internal LightObjectData? Light { get; set; }

    internal Road? Road { get; set; }

    internal TrafficNode Node { get; set; } = null!;

    /// <summary>Pavement node on the left, seen away from the crossroad. Null if there is no pavement.</summary>
    internal PedestrianNode? AtLeft { get; set; }

    internal PedestrianNode? AtRight { get; set; }

    internal Vector2 Place => new(Position.X, Position.Z);

    internal float HalfWidth => ((In + Out) * LaneWidth + Divider) / 2;

    /// <summary>Width in metres between both driving directions; 0 for one-way roads.</summary>
    internal float Divider => In > 0 && Out > 0 ? DividerWidth : 0;
}
