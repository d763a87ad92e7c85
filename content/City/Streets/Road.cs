namespace City.Streets;

/// <summary>A street from one junction to the next. Traffic keeps to the right.</summary>
sealed class Road
{
    internal const float LaneWidth = 3.8f;

    internal Road(int id, int street, Junction from, Junction to, Vector2[] points, bool isAvenue)
    {
        Id = id;
        Street = street;
        Points = points;
        IsAvenue = isAvenue;
        Start = new Arm(from, this, true);
        End = new Arm(to, this, false);
    }

    internal int Id { get; }

    /// <summary>Number of the street. Roads in a line with each other have the same one.</summary>
    internal int Street { get; }

    internal Vector2[] Points { get; }

    internal bool IsAvenue { get; }

    internal Arm Start { get; }

    internal Arm End { get; }

    /// <summary>Speed limit in km/h.</summary>
    internal float SpeedLimit => IsAvenue ? 60 : 40;

    /// <summary>Number of lanes in each direction.</summary>
    internal int Lanes => IsAvenue ? 2 : 1;

    /// <summary>Half of the width in metres, including the parking places at the kerb.</summary>
    internal float HalfWidth => Lanes * LaneWidth + 2.4f;

    internal float Length
    {
        get
        {
            var sum = 0f;
            for (var i = 1; i < Points.Length; i++)
                sum += Vector2.Distance(Points[i - 1], Points[i]);
            return sum;
        }
    }
}
