using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Crowd;

/// A place to which people walk.
public struct PedestrianNodeData
{
    public Vector3 Position;

    /// Where somebody looks who stays there, in degrees.
    public float Heading;

    public PedestrianNodeType Type;

    /// Metres to each side within which people arrive, and ahead and behind where it isn't round.
    public float Width, Height;
    public NodeShape Shape;

    /// How much people are drawn to it, beside its neighbours, and whether they begin there.
    public float Weight, ChanceToSpawn;

    /// How many can stay there at once. -1 is any number, 0 a place that isn't there.
    public int Capacity;

    /// Seconds for which one stays; 0 for as long as elsewhere.
    public Vector2 StayTime;

    /// Of those who stand there and talk.
    public int LeastGroups, MostGroups;

    /// Whether people begin there while one looks.
    public bool CanSpawnInView;

    /// Metres within which somebody has come there; 0 for the same as elsewhere.
    public float AchieveDistance;

    /// The same at both ends of a crosswalk; -1 elsewhere.
    public int Crosswalk;

    /// The lights of the crosswalk by number; -1 without any.
    public int Light;

    /// The stop or the place of a car to which it belongs, by its id in the records; 0 elsewhere.
    public int TrafficNode;

    internal Slice Connected, CrossedPaths;

    /// A talk area with settings of its own: its people come on top of all others.
    public readonly bool HasOwnPeople => Type == PedestrianNodeType.TalkArea && (MostGroups > 1 || StayTime != default);

    /// Whether one walks on from there, and doesn't go there to stay.
    public readonly bool IsOnTheWay => Type is PedestrianNodeType.Default or PedestrianNodeType.Trigger;

    /// Anywhere within its shape.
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

    /// The way that somebody looks who stays there.
    public readonly Vector3 Ahead => new(MathF.Sin(Heading * Angles.ToRadians), 0, MathF.Cos(Heading * Angles.ToRadians));
}
