using Engine.Physics;

namespace CitySim.Props;

/// <summary>The physical body of an object that was knocked over. It is reused for objects of the same kind.</summary>
public sealed class PropBody
{
    /// <summary>The layer of these bodies, which people and cameras pass through.</summary>
    const string Layer = "Sundries";

    /// <summary>Seconds for which a falling post still collides with the vehicle. After that, vehicles drive over it.</summary>
    const float BlowTime = 0.2f;

    readonly RigidBody body;
    readonly PostFall? fall;
    float felled;

    internal PropBody(PropKind kind)
    {
        Kind = kind;
        fall = PostFall.Of(kind);
        var thing = new SceneObject(kind.Name, active: false) { Layer = Math.Max(Layers.Find(Layer), 0) };
        body = thing.Add<RigidBody>();
        body.Mass = kind.Mass;
        body.AngularDrag = 0.6f;
        body.Drag = 0.1f;
        var weight = 0f;
        var middle = Vector3.Zero;
        foreach (var solid in kind.Solids)
        {
            var volume = solid.Size.X * solid.Size.Y * solid.Size.Z;
            (weight, middle) = (weight + volume, middle + solid.Center * volume);
            if (solid.Radius > 0)
            {
                var post = thing.Add<CapsuleCollider>();
                (post.Radius, post.Height, post.Center) = (solid.Radius, solid.Size.Y, solid.Center);
            }
            else
            {
                var box = thing.Add<BoxCollider>();
                (box.Size, box.Center) = (solid.Size, solid.Center);
            }
        }
        body.CenterOfMass = middle / MathF.Max(weight, 1e-6f);
    }

    internal PropKind Kind { get; }

    /// <summary>Pose at which the object is drawn.</summary>
    public Transform Transform => fall?.Transform ?? body.Transform;

    internal void LetGo(in Prop prop, Vector3 blow)
    {
        fall?.Begin(prop, blow);
        felled = 0;
        body.Transform.SetPose(prop.Position, prop.Rotation);
        IsThere = true;
        body.Velocity = default;
        body.AngularVelocity = default;
    }

    /// <summary>Moves a falling post on. Other things are moved by the physics.</summary>
    internal void Go(float seconds)
    {
        if (fall == null)
            return;
        fall.Go(seconds);
        felled += seconds;
        if (felled > BlowTime)
            IsThere = false;
    }

    internal bool IsThere { set => body.Object.IsActive = value; }

    internal void Destroy()
    {
        body.Object.Alive()?.Destroy();
        fall?.Destroy();
    }
}
