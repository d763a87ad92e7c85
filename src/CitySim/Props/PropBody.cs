using Engine.Physics;

namespace CitySim.Props;

/// <summary>The physical body of an object that was knocked over. It is reused for objects of the same kind.</summary>
public sealed class PropBody
{
    /// <summary>The layer of these bodies, which people and cameras pass through.</summary>
    const string Layer = "Sundries";

    /// <summary>Seconds for which a falling post still collides with the vehicle. After that, vehicles drive over it.</summary>
    const float BlowTime = 0.2f;

    /// <summary>Rotation of a thrown object in radians per second, for each metre per second of its speed.</summary>
    const float Tumbling = 0.4f;

    /// <summary>
    /// Seconds for which an object passes through cars after another player's car has hit it. That car is drawn slightly ahead of its
    /// reported position, and would push the object to a different place than the one that its driver sees.
    /// </summary>
    const float PassTime = 1;

    static readonly int cars = Layers.Mask("Car");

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

    internal void LetGo(in Prop prop, Vector3 blow, bool passesCars)
    {
        body.ExcludedLayers = passesCars ? cars : 0;
        fall?.Begin(prop, blow);
        felled = 0;
        body.Transform.SetPose(prop.Position, prop.Rotation);
        IsThere = true;
        body.Velocity = fall == null ? ThrowOf(prop, blow) : default;
        body.AngularVelocity = Vector3.Cross(Vector3.UnitY, body.Velocity) * Tumbling;
    }

    /// <summary>Advances the fall of a post. All other objects are moved by the physics. Called once per frame.</summary>
    internal void Go(float seconds)
    {
        felled += seconds;
        if (felled > PassTime)
            body.ExcludedLayers = 0;
        if (fall == null)
            return;
        fall.Go(seconds);
        if (felled > BlowTime)
            IsThere = false;
    }

    /// <summary>
    /// Returns the velocity with which a low object flies off, out of the vehicle's way. Direction and speed are rounded to coarse steps,
    /// so that the object lands in the same place for every player, although each sees the vehicle a little differently.
    /// </summary>
    static Vector3 ThrowOf(in Prop prop, Vector3 blow)
    {
        const float sector = 45, aside = 30, faster = 1.2f, rise = 0.25f;
        var speed = MathF.Pow(2, MathF.Ceiling(2 * MathF.Log2(MathF.Max(blow.Length(), 1))) / 2) * faster;
        var off = MathF.Atan2(blow.X, blow.Z) * Angles.ToDegrees - prop.Turn;
        var heading = (prop.Turn + MathF.Round(off / sector) * sector + (prop.Number % 2 == 0 ? aside : -aside)) * Angles.ToRadians;
        return new Vector3(MathF.Sin(heading), rise, MathF.Cos(heading)) * speed;
    }

    internal bool IsThere { set => body.Object.IsActive = value; }

    internal void Destroy()
    {
        body.Object.Alive()?.Destroy();
        fall?.Destroy();
    }
}
