using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Crowd;

/// <summary>Data of a node to which people walk.</summary>
public struct PedestrianNodeData
{
    public Vector3 Position;

    /// <summary>Direction in degrees in which people look while they stay at the node.</summary>
    public float Heading;

    public PedestrianNodeType Type;

    /// <summary>
    /// Half the width in metres of the area around the node in which people choose their target point. For a circle, its radius.
    /// </summary>
    public float Width;

    /// <summary>
    /// Half the length in metres, along the heading, of the area in which people choose their target point. Not used for a circle.
    /// </summary>
    public float Height;
    public NodeShape Shape;

    /// <summary>Relative chance that people choose this node among its neighbours.</summary>
    public float Weight;

    /// <summary>People appear at the node if this is above 0.</summary>
    public float ChanceToSpawn;

    /// <summary>Greatest number of people who can stay there; -1 for any number, 0 for a node that isn't loaded.</summary>
    public int Capacity;

    /// <summary>Range of seconds for which people stay; 0 for the general setting.</summary>
    public Vector2 StayTime;

    /// <summary>Least and greatest number of groups that stand in a talk area.</summary>
    public int LeastGroups, MostGroups;

    /// <summary>Whether people may appear here while the player looks.</summary>
    public bool CanSpawnInView;

    /// <summary>Distance in metres within which a person has arrived at the node; 0 for the general setting.</summary>
    public float AchieveDistance;

    /// <summary>Id that both ends of a crosswalk share; -1 for other nodes.</summary>
    public int Crosswalk;

    /// <summary>Number of the crosswalk's light, or -1.</summary>
    public int Light;

    /// <summary>Record id of the stop or parking place to which the node belongs; 0 for others.</summary>
    public int TrafficNode;

    internal Slice Connected, CrossedPaths;

    /// <summary>Whether this is a talk area with settings of its own. Its people don't count towards the total.</summary>
    public readonly bool HasOwnPeople => Type == PedestrianNodeType.TalkArea && (MostGroups > 1 || StayTime != default);

    /// <summary>Whether this is a seat without a roof. Seats that belong to a stop have one.</summary>
    public readonly bool IsOpenSeat => Type == PedestrianNodeType.Sit && TrafficNode <= 0;

    /// <summary>Whether people pass through the node instead of staying there.</summary>
    public readonly bool IsOnTheWay => Type is PedestrianNodeType.Default or PedestrianNodeType.Trigger;

    /// <summary>Returns a random point within the node's shape.</summary>
    public readonly Vector3 DrawPoint(Random random)
    {
        var (aside, along) = (random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1);
        if (Shape == NodeShape.Circle)
        {
            var (sin, cos) = MathF.SinCos(along * MathF.PI);
            var distance = Width * MathF.Sqrt(MathF.Abs(aside));
            return Position + new Vector3(sin, 0, cos) * distance;
        }
        return Position + new Vector3(Ahead.Z, 0, -Ahead.X) * (aside * Width) + Ahead * (along * Height);
    }

    /// <summary>Direction in which people look while they stay at the node.</summary>
    public readonly Vector3 Ahead => new(MathF.Sin(Heading * Angles.ToRadians), 0, MathF.Cos(Heading * Angles.ToRadians));
}
