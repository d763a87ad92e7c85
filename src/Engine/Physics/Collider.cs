using Engine.Drawing;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Engine.Physics;

/// <summary>
/// Base of all colliders, which are solid or triggers that only detect what enters them. A collider belongs to the nearest active <see
/// cref="RigidBody"/> on its object or above. Without one it is static, and <see cref="Refresh"/> must be called after moving it.
/// </summary>
public abstract class Collider : Component
{
    RigidBodyShape[] shapes = [];
    JitterBody? holder;

    /// <summary>
    /// Body and shapes of a static collider. They are kept while it is disabled, because parts of the city are shown and hidden again and
    /// again.
    /// </summary>
    JitterBody? still;
    RigidBodyShape[] earlier = [];

    public bool IsTrigger { get; set => Change(ref field, value); }

    public Vector3 Center { get; set => Change(ref field, value); }

    public PhysicsMaterial? Material { get; set => Change(ref field, value); }

    /// <summary>The rigid body to which the collider belongs; null if it is static.</summary>
    public RigidBody? Body { get; private set; }

    /// <summary>Bounds in world space. Empty while the collider is disabled.</summary>
    public Bounds Bounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var shape in shapes)
                bounds = bounds.With(new Bounds(shape.WorldBoundingBox.Min.ToNumerics(), shape.WorldBoundingBox.Max.ToNumerics()));
            return bounds;
        }
    }

    internal ReadOnlySpan<RigidBodyShape> Shapes => shapes;

    /// <summary>Applies the current position and size of the object.</summary>
    public void Refresh()
    {
        Detach();
        if (IsRunning)
            Attach();
    }

    protected override void OnEnable() => Attach();

    protected override void OnDisable()
    {
        Triggers.Forget(this);
        Detach();
    }

    protected override void OnDestroy()
    {
        if (still != null)
            PhysicsWorld.World.Remove(still);
        still = null;
    }

    /// <summary>Adapts an existing shape to this scale and the current size. Returns false if that isn't possible.</summary>
    private protected virtual bool TryReshape(RigidBodyShape shape, Vector3 scale) => false;

    /// <summary>Creates the shapes, centred at the origin, for this scale.</summary>
    private protected abstract IEnumerable<RigidBodyShape> MakeShapes(Vector3 scale);

    /// <summary>Rotation of the shape relative to its object.</summary>
    private protected virtual Quaternion Turn => Quaternion.Identity;

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            Refresh();
    }

    void Attach()
    {
        var place = Transform.ToWorld(Center);
        var turn = Quaternion.Normalize(Transform.Rotation * Turn);
        if (!PhysicsWorld.IsSound(place, turn))
        {
            Log.Error($"The collider of '{Object.Name}' has the invalid position {place} and is ignored.");
            return;
        }
        Body = Object.GetInParents<RigidBody>() is { IsRunning: true } body ? body : null;
        var scale = ScaleOf(Transform.World);
        if (Body == null)
        {
            holder = still ??= MakeStill();
            holder.Position = place.ToJitter();
            holder.Orientation = turn.ToJitter();
            shapes = earlier is [var known] && TryReshape(known, scale) ? earlier : [.. MakeShapes(scale)];
        }
        else
        {
            holder = Body.Jitter;
            var back = Quaternion.Conjugate(Body.Rotation);
            var offset = Vector3.Transform(place - Body.WorldCenterOfMass, back).ToJitter();
            var matrix = JMatrix.CreateFromQuaternion((back * turn).ToJitter());
            shapes = [.. MakeShapes(scale).Select(shape => new PartShape(this, shape, offset, matrix))];
        }
        foreach (var shape in shapes)
            holder.AddShape(shape, MassInertiaUpdateMode.Preserve);
        if (Material != null)
        {
            holder.Friction = Material.Friction;
            holder.Restitution = Material.Bounce;
        }
        Body?.RefreshMass();
    }

    void Detach()
    {
        if (Body != null && !Body.IsGone)
        {
            holder!.RemoveShapes(shapes, MassInertiaUpdateMode.Preserve);
            Body.RefreshMass();
        }
        else if (Body == null && holder != null)
        {
            foreach (var shape in shapes)
                holder.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
            earlier = shapes;
        }
        holder = null;
        shapes = [];
        Body = null;
    }

    JitterBody MakeStill()
    {
        var body = PhysicsWorld.World.CreateRigidBody();
        body.MotionType = MotionType.Static;
        body.Tag = this;
        return body;
    }

    public static Vector3 ScaleOf(in Matrix4x4 world) => new(
        new Vector3(world.M11, world.M12, world.M13).Length(),
        new Vector3(world.M21, world.M22, world.M23).Length(),
        new Vector3(world.M31, world.M32, world.M33).Length());
}
