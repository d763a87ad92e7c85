using Engine.Physics;

namespace Engine.Animation;

/// <summary>
/// Hands a body over to physics: while it is active, the rigid bodies on the bones move them and the animation is paused. Afterwards it
/// blends from the last pose back to the animation. The rigid bodies, colliders and joints must already exist, see <see
/// cref="RagdollBody"/>.
/// </summary>
[RunOrder(FullBodyIk.LastOrder - 2)]
public sealed class Ragdoll : Behaviour
{
    readonly List<RigidBody> bodies = [];
    readonly List<(Transform Bone, Vector3 Place)> joints = [];
    readonly List<(Transform Bone, Quaternion Turn)> pose = [];
    LayerPlayer? player;
    Transform? hips;
    Vector3 hipsPlace;
    float hipsHeight;
    float blended;

    /// <summary>Root of the bones if it isn't the object itself. It follows the hips while the ragdoll is active.</summary>
    public Transform? Model { get; set; }

    /// <summary>Seconds in which the last ragdoll pose blends into the animation.</summary>
    public float BlendTime { get; set; } = 0.3f;

    public bool IsActive { get; private set; }

    /// <summary>Starts the ragdoll with this velocity and a rotation about the hips, in radians per second about each axis.</summary>
    public void Enable(Vector3 velocity = default, Vector3 spin = default)
    {
        if (IsActive)
            return;
        IsActive = true;
        player = Object.GetInChildren<LayerPlayer>();
        joints.Clear();
        if (player != null)
        {
            player.IsEnabled = false;
            foreach (var bone in player.Bones)
                joints.Add((bone, bone.LocalPosition));
        }
        bodies.Clear();
        (Model.Alive() ?? Transform).Object.GetAllInChildren(bodies);
        bodies.RemoveAll(body => ReferenceEquals(body.Object, Object));
        hips = bodies.Count > 0 ? bodies[0].Transform : null;
        hipsHeight = hips == null ? 0 : Vector3.Distance(hips.Position, (Model.Alive() ?? Transform).Position);
        foreach (var body in bodies)
        {
            body.IsKinematic = false;
            body.Velocity = velocity + Vector3.Cross(spin, body.WorldCenterOfMass - hips!.Position);
            body.AngularVelocity = spin;
        }
    }

    public void Disable()
    {
        if (!IsActive)
            return;
        IsActive = false;
        foreach (var body in bodies)
            if (body.Alive() is { } alive)
                alive.IsKinematic = true;
        bodies.Clear();
        pose.Clear();
        if (player.Alive() is not { } animation)
            return;
        hipsPlace = hips.Alive()?.LocalPosition ?? default;
        foreach (var (bone, place) in joints)
            if (bone.Alive() is { } alive)
            {
                pose.Add((alive, alive.LocalRotation));
                // Physics joints stretch a little, so the bones return to their original positions.
                alive.LocalPosition = place;
            }
        animation.IsEnabled = true;
        blended = 0;
    }

    protected override void OnDisable() => Disable();

    protected override void LateUpdate()
    {
        if (IsActive)
            TakeModelAlong();
        if (IsActive || pose.Count == 0)
            return;
        blended += Time.Delta;
        if (blended >= BlendTime)
        {
            pose.Clear();
            return;
        }
        var share = blended / BlendTime;
        share = share * share * (3 - 2 * share);
        if (hips.Alive() is { } middle)
            middle.LocalPosition = Vector3.Lerp(hipsPlace, middle.LocalPosition, share);
        foreach (var (bone, turn) in pose)
            bone.LocalRotation = Quaternion.Slerp(turn, bone.LocalRotation, share);
    }

    /// <summary>Moves the model with its bones, because culling uses the position of the model.</summary>
    void TakeModelAlong()
    {
        if (hips.Alive() is not { } middle || Model.Alive() is not { } model)
            return;
        var place = middle.Position;
        var turn = middle.Rotation;
        model.SetPose(place - Vector3.Transform(Vector3.UnitY * hipsHeight, turn), turn);
        middle.SetPose(place, turn);
        bodies[0].RememberPose();
    }
}
