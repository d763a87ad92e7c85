/*
 * Turns the bones of a model into physics parts as a configuration describes them. Build switches
 * off the colliders already there, straightens the limbs, gives each configured bone a layer,
 * collider and rigid body, links the bodies with joints and bends the limbs back. What it changes
 * is noted in shared lists, from which TakeDown undoes it. Call TakeDown before building again: a
 * second Build would note the ragdoll layer as the previous one, and that entry would be restored
 * last.
 */
using Engine.Physics;
using Part = Engine.Animation.RagdollColliderConfig.RagdollPart;
using Shape = Engine.Animation.RagdollColliderConfig.ColliderType;

namespace Engine.Animation;

/// <summary>
/// Creates the rigid bodies, colliders and joints of a ragdoll on the bones of a model. <see cref="TakeDown"/> restores the previous state.
/// </summary>
public sealed class RagdollBody
{
    /// <summary>High friction, so that a person who is thrown onto a road doesn't slide far.</summary>
    static readonly PhysicsMaterial cloth = new() { Friction = 0.8f };

    readonly List<Collider> hidden = [];
    /// <summary>
    /// Components in the order of creation: collider and body bone by bone, then the joints.
    /// TakeDown relies on this order.
    /// </summary>
    readonly List<Component> made = [];
    readonly List<(SceneObject Bone, int Layer)> layers = [];
    readonly Dictionary<Part, RigidBody> bodies = [];

    public void Build(Transform model, BodyBones bones, RagdollColliderConfig config, string layer)
    {
        // Collected before new colliders are added, otherwise the ragdoll's own colliders would be
        // switched off too.
        model.Object.GetAllInChildren(hidden);
        foreach (var collider in hidden)
            collider.IsEnabled = false;
        var pose = Stretch(model, bones);
        // A part whose bone the model lacks is left out. A negative result of Layers.Find becomes
        // layer 0.
        foreach (var (part, settings) in config.ragdollColliderConfigs)
            if (BoneOf(part, bones) is { } bone)
                bodies[part] = Build(bone.Object, settings, Math.Max(Layers.Find(layer), 0));
        // Needs a second pass, because the dictionary may list a part before the one above it. If
        // the part above has no body, no joint is made: a forearm without an upper arm isn't tied
        // to the spine instead.
        foreach (var (part, body) in bodies)
            if (config.ragdollColliderConfigs[part] is { hasJoint: true } settings && Above(part) is { } above
                && bodies.TryGetValue(above, out var other))
                Join(body, other, settings);
        // Bones between spine and shoulders can be on the stack several times, first with their
        // real rotation, later with identity. Popping sets the real one last.
        while (pose.TryPop(out var bent))
            bent.Bone.LocalRotation = bent.Turn;
    }

    /// <summary>Returns the speed of the average velocity of all parts, in metres per second.</summary>
    public float MeanSpeed()
    {
        var sum = Vector3.Zero;
        foreach (var body in bodies.Values)
            sum += body.Velocity;
        // Averages vectors, not speeds, so opposite movements cancel out: two parts at 3 m/s in
        // opposite directions give 0.
        return bodies.Count == 0 ? 0 : (sum / bodies.Count).Length();
    }

    public void TakeDown()
    {
        // Removes the components in reverse order, so that joints go before the bodies that they connect.
        for (var i = made.Count - 1; i >= 0; i--)
            made[i].DestroyNow();
        // Bones and colliders may have been destroyed since Build, so only living ones are
        // restored.
        foreach (var (bone, layer) in layers)
            if (bone.Alive() is { } alive)
                alive.Layer = layer;
        foreach (var collider in hidden)
            if (collider.Alive() is { } alive)
                alive.IsEnabled = true;
        made.Clear();
        layers.Clear();
        hidden.Clear();
        bodies.Clear();
    }

    /// <summary>
    /// Gives the limbs the pose in which the model was made, because joints are limited relative to the pose in which they are built.
    /// Returns the rotations before.
    /// </summary>
    static Stack<(Transform Bone, Quaternion Turn)> Stretch(Transform model, BodyBones bones)
    {
        // Walks from the bone of each part up to the bone of the part above, which itself isn't
        // changed. The walk also ends at the model or at the top of the hierarchy, in case that
        // bone isn't an ancestor.
        var pose = new Stack<(Transform, Quaternion)>();
        foreach (var part in Enum.GetValues<Part>())
            if (Above(part) is { } above && BoneOf(above, bones) is { } end)
                for (var bone = BoneOf(part, bones); bone != null && bone != end && bone != model; bone = bone.Parent)
                {
                    pose.Push((bone, bone.LocalRotation));
                    bone.LocalRotation = Quaternion.Identity;
                }
        return pose;
    }

    RigidBody Build(SceneObject bone, RagdollColliderConfig.ColliderConfig settings, int layer)
    {
        layers.Add((bone, bone.Layer));
        bone.Layer = layer;
        // An unknown type gives a body without a collider, which still has mass and can be joined.
        Collider? collider = settings.colliderType switch
        {
            Shape.Box => bone.Add<BoxCollider>(),
            Shape.Sphere => bone.Add<SphereCollider>(),
            Shape.Capsule => bone.Add<CapsuleCollider>(),
            _ => null,
        };
        if (collider != null)
        {
            collider.Center = settings.center;
            collider.Material = cloth;
            made.Add(collider);
        }
        if (collider is BoxCollider box)
            box.Size = settings.size;
        else if (collider is SphereCollider ball)
            ball.Radius = settings.radius;
        else if (collider is CapsuleCollider capsule)
        {
            capsule.Radius = settings.radius;
            capsule.Height = settings.height;
        }
        var body = bone.Add<RigidBody>();
        made.Add(body);
        body.Mass = settings.mass;
        body.CenterOfMass = settings.center;
        body.Drag = settings.drag;
        body.AngularDrag = settings.angularDrag;
        body.IsContinuous = true;
        return body;
    }

    void Join(RigidBody body, RigidBody other, RagdollColliderConfig.ColliderConfig settings)
    {
        var joint = body.Object.Add<LimbJoint>();
        made.Add(joint);
        joint.Connected = other;
        joint.Axis = settings.axis;
        joint.SwingAxis = settings.swingAxis;
        joint.LowTwist = settings.lowTwistLimit;
        joint.HighTwist = settings.highTwistLimit;
        joint.Swing1 = settings.swing1Limit;
        joint.Swing2 = settings.swing2Limit;
        // Comes last, so that it works with the final axes and limits.
        joint.Refresh();
    }

    static Transform? BoneOf(Part part, BodyBones bones) => part switch
    {
        Part.Pelvis => bones.Hips,
        Part.Spine => bones.Spine,
        Part.Head => bones.Head,
        Part.LeftThigh => bones.LeftLeg?.Upper,
        Part.RightThigh => bones.RightLeg?.Upper,
        Part.LeftCalf => bones.LeftLeg?.Lower,
        Part.RightCalf => bones.RightLeg?.Lower,
        Part.LeftUpperArm => bones.LeftArm?.Upper,
        Part.RightUpperArm => bones.RightArm?.Upper,
        Part.LeftForearm => bones.LeftArm?.Lower,
        Part.RightForearm => bones.RightArm?.Lower,
        _ => null,
    };

    /// <summary>
    /// Stretch and Build both use this, so the bone of the returned part must be an ancestor in the
    /// skeleton. The pelvis has none and stays the root.
    /// </summary>
    static Part? Above(Part part) => part switch
    {
        Part.Spine or Part.LeftThigh or Part.RightThigh => Part.Pelvis,
        Part.LeftCalf => Part.LeftThigh,
        Part.RightCalf => Part.RightThigh,
        Part.LeftUpperArm or Part.RightUpperArm or Part.Head => Part.Spine,
        Part.LeftForearm => Part.LeftUpperArm,
        Part.RightForearm => Part.RightUpperArm,
        _ => null,
    };
}
