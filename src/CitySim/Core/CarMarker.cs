using CitySim.Damage;
using Engine.Physics;

namespace CitySim.Core;

/// On a vehicle that isn't of the simulation, by which that sees it: cars brake for it, and people get out of its way or are
/// knocked down.
public sealed class CarMarker : Component
{
    internal static readonly List<CarMarker> Running = [];

    Vector3 last, seen;
    RigidBody? body;
    bool isNew;
    bool isReported;

    /// The box around it, in its own space.
    public Vector3 Center { get; set; } = new(0, 0.7f, 0);

    public Vector3 Size { get; set; } = new(1.8f, 1.4f, 4.4f);

    /// Whose fault it is when it hits somebody.
    public FactionType Faction { get; set; } = FactionType.City;

    /// Of its body, or, where somebody else moves that, as it was seen to move.
    public Vector3 Velocity => body.Alive() is { IsKinematic: false } free ? free.Velocity : seen;

    internal Rest Rest { get; private set; }

    /// Where it is in the way of others.
    internal Rest Stay { get; private set; }

    /// Since when some driver has found no way round it; 0 when it has moved since.
    internal double BlocksSince { get; set; }

    /// Kilograms.
    internal float Mass => body.Alive()?.Mass ?? 1200;

    /// Something that weighs on what it lies on, and isn't at rest yet.
    internal bool IsLoose => body.Alive() is { IsKinematic: false, IsAsleep: false };

    internal Vector3 SpeedOverGround => Velocity with { Y = 0 };

    protected override void OnEnable()
    {
        Running.Add(this);
        body = Object.Get<RigidBody>();
        last = Transform.Position;
        isNew = true;
    }

    protected override void OnDisable() => Running.Remove(this);

    /// True once after it has come.
    internal bool TakeNew()
    {
        var was = isNew;
        isNew = false;
        return was;
    }

    /// `seconds`: of the frame in which it came here.
    internal void Measure(float seconds)
    {
        Rest = Rest.At(Transform.Position);
        Stay = Stay.At(Transform.Position, Rest.Wide);
        if (Stay.Seconds == 0)
            BlocksSince = 0;
        var way = Transform.Position - last;
        last = Transform.Position;
        // A longer way was no drive.
        seen = seconds > 0 && way.LengthSquared() < 25 ? way / seconds : default;
    }

    /// Without one it is nobody's obstacle, which is said once.
    internal bool HasSize()
    {
        var has = Size is { X: > 0, Y: > 0, Z: > 0 };
        if (!has && !isReported)
            Log.Error($"The marker on '{Object.Name}' has no size: the traffic doesn't see it.");
        isReported |= !has;
        return has;
    }

    /// Within so many metres beside it. Height counts only roughly.
    internal bool Touches(Vector3 place, float radius)
    {
        var local = Vector3.Abs(Transform.ToLocal(place) - Center);
        return local.X < Size.X / 2 + radius && local.Z < Size.Z / 2 + radius && local.Y < 2;
    }
}
