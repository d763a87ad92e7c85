using CitySim.Damage;
using Engine.Physics;

namespace CitySim.Core;

/// <summary>
/// Makes a vehicle that the game moves itself visible to the city simulation: cars brake for it, and people avoid it or are knocked down.
/// </summary>
public sealed class CarMarker : Component
{
    internal static readonly List<CarMarker> Running = [];

    /// <summary>Seconds without a reason to wait after which a standing vehicle is expected to stay.</summary>
    const double Patience = 6;

    /// <summary>Seconds after which a standing vehicle is expected to stay although others still cross its way.</summary>
    const double LongPatience = 25;

    Vector3 last, seen;
    RigidBody? body;
    bool isNew;
    bool isReported;

    /// <summary>Centre of the vehicle's bounding box, in its local space.</summary>
    public Vector3 Center { get; set; } = new(0, 0.7f, 0);

    public Vector3 Size { get; set; } = new(1.8f, 1.4f, 4.4f);

    /// <summary>The faction that is blamed when the vehicle hits a person.</summary>
    public FactionType Faction { get; set; } = FactionType.City;

    /// <summary>Velocity of the vehicle's rigid body, or, if it is kinematic, the velocity measured from its movement.</summary>
    public Vector3 Velocity => body.Alive() is { IsKinematic: false } free ? free.Velocity : seen;

    internal Rest Rest { get; private set; }

    /// <summary>
    /// Place where the vehicle has stayed, and since when. Unlike in <see cref="Rest"/>, movements of a few metres don't count, because the
    /// vehicle still blocks the road.
    /// </summary>
    internal Rest Stay { get; private set; }

    /// <summary>Whether the vehicle has blocked the same place for so long that others may already be going round it.</summary>
    internal bool HasStayed => Stay.Seconds > Patience;

    /// <summary>Game time at which the vehicle last had a reason to wait, such as a red light or a queue ahead.</summary>
    internal double WaitedAt { get; set; }

    /// <summary>Game time at which a car or a pedestrian last crossed the way of the vehicle, which stood at a crossroad.</summary>
    internal double CrossedAt { get; set; }

    /// <summary>Whether the vehicle has a reason to stand, so that nobody honks at it.</summary>
    internal bool Waits => Time.Now - Math.Max(WaitedAt, CrossedAt) < 1;

    /// <summary>Whether the vehicle was left on the spot, so that others go round it instead of waiting behind it.</summary>
    internal bool IsLeft => Math.Min(Stay.Seconds, Time.Now - WaitedAt) > (Time.Now - CrossedAt < Patience ? LongPatience : Patience);

    /// <summary>
    /// Time since which a driver has found no way round the vehicle, or a tram has waited for it; 0 if it has moved since then.
    /// </summary>
    internal double BlocksSince { get; set; }

    /// <summary>Mass in kilograms.</summary>
    internal float Mass => body.Alive()?.Mass ?? 1200;

    /// <summary>Whether the vehicle is moved by physics and hasn't come to rest yet.</summary>
    internal bool IsLoose => body.Alive() is { IsKinematic: false, IsAsleep: false };

    internal Vector3 SpeedOverGround => Velocity with { Y = 0 };

    /// <summary>
    /// Last movement that another client has reported for a vehicle that it moves; null for all other vehicles. Only reports tell what such
    /// a vehicle has hit, because it is drawn at a predicted position, which may touch things that it has missed.
    /// </summary>
    internal ReportedWay? Reported { get; private set; }

    protected override void OnEnable()
    {
        Running.Add(this);
        body = Object.Get<RigidBody>();
        last = Transform.Position;
        isNew = true;
    }

    protected override void OnDisable() => Running.Remove(this);

    /// <summary>
    /// Takes over a report of the client that moves the vehicle, with its time in seconds. Repeated calls with the same report are allowed.
    /// </summary>
    public void Report(Vector3 place, Quaternion turn, Vector3 velocity, double at)
    {
        if (Reported?.At != at)
            Reported = ReportedWay.After(Reported, place, turn, velocity, at);
    }

    /// <summary>Called when this game moves the vehicle itself.</summary>
    public void ForgetReports() => Reported = null;

    /// <summary>Returns true only the first time it is called after the marker was enabled.</summary>
    internal bool TakeNew()
    {
        var was = isNew;
        isNew = false;
        return was;
    }

    /// <summary>
    /// Updates the resting place and the measured velocity. <paramref name="seconds"/> is the length of the frame in which the vehicle
    /// moved.
    /// </summary>
    internal void Measure(float seconds)
    {
        Rest = Rest.At(Transform.Position);
        Stay = Stay.At(Transform.Position, Rest.Wide);
        if (Stay.Seconds == 0)
            BlocksSince = 0;
        var way = Transform.Position - last;
        last = Transform.Position;
        // A longer distance in one frame is a teleport, not a movement.
        seen = seconds > 0 && way.LengthSquared() < 25 ? way / seconds : default;
    }

    /// <summary>Returns whether the bounding box has a size. Without one, the traffic ignores the vehicle; this is logged once.</summary>
    internal bool HasSize()
    {
        var has = Size is { X: > 0, Y: > 0, Z: > 0 };
        if (!has && !isReported)
            Log.Error($"The marker on '{Object.Name}' has no size, so the traffic ignores it.");
        isReported |= !has;
        return has;
    }

    /// <summary>Returns whether any vehicle is at the place or within the given metres beside it.</summary>
    internal static bool IsAnyAt(Vector3 place, float radius)
    {
        foreach (var marker in Running)
            if (marker.Touches(place, radius))
                return true;
        return false;
    }

    /// <summary>
    /// Returns whether a car at this place would overlap with any vehicle. <paramref name="ahead"/> leads from its middle to its front.
    /// </summary>
    internal static bool IsAnyOn(Vector3 place, Vector3 ahead, float halfWidth)
    {
        foreach (var marker in Running)
            if (marker.Covers(place, ahead, halfWidth))
                return true;
        return false;
    }

    /// <summary>Returns whether a car at this place would overlap with the vehicle.</summary>
    internal bool Covers(Vector3 place, Vector3 ahead, float halfWidth) =>
        Touches(place, halfWidth) || Touches(place + ahead, halfWidth) || Touches(place - ahead, halfWidth);

    /// <summary>
    /// Returns whether the place is inside the vehicle's box or within the given metres beside it. Heights may differ by up to 2 m.
    /// </summary>
    internal bool Touches(Vector3 place, float radius)
    {
        var local = Vector3.Abs(Transform.ToLocal(place) - Center);
        return local.X < Size.X / 2 + radius && local.Z < Size.Z / 2 + radius && local.Y < 2;
    }
}
