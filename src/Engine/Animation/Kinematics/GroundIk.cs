using Engine.Physics;

namespace Engine.Animation;

/// Puts the feet of a person on what is really under them: on slopes, on stairs, on kerbs. The hips sink as far as the lower
/// foot needs, and take a step up or down softly where the object itself jumps. Under a low ceiling he stoops.
/// Needs a running animation, since its changes come on top of each new pose.
[RunOrder(FullBodyIk.LastOrder - 1)]
public sealed class GroundIk : Behaviour
{
    /// Steeper than any slope that one walks on: whoever rises faster has taken a step.
    const float SteepestWalk = 1.3f;

    const float FootSpeed = 25, HipSpeed = 12, StepSpeed = 11, FadeSpeed = 10;

    readonly Foot left = new(), right = new();
    readonly Stoop stoop = new();
    LayerPlayer? player;
    FullBodyIk? body;
    Vector3 lastPlace;
    float hipShift;
    float stepLeft;
    float weight;

    /// Layers that carry somebody.
    public int GroundLayers { get; set; } = Layers.All;

    /// How far above and below the object's ground a foot looks for its own.
    public float Reach { get; set; } = 0.45f;

    /// In the air and in water the feet are left alone.
    public bool IsOnGround { get; set; } = true;

    BodyBones Bones => field ??= new BodyBones(Transform);

    protected override void OnEnable()
    {
        player = Object.GetInParents<LayerPlayer>();
        body = Get<FullBodyIk>();
        lastPlace = Transform.Position;
        hipShift = 0;
        stepLeft = 0;
        weight = 0;
    }

    protected override void LateUpdate()
    {
        if (player.Alive() is not { IsRunning: true } || Bones is not { Hips: { } hips, LeftLeg: { } leftLeg, RightLeg: { } rightLeg })
            return;
        var root = Transform.Position;
        weight = Ease(weight, IsOnGround ? body?.Weight ?? 1 : 0, FadeSpeed);
        NoticeStep(root);
        if (weight < 0.01f)
        {
            left.Ground = right.Ground = null;
            return;
        }
        left.Look(this, leftLeg.End, root);
        right.Look(this, rightLeg.End, root);

        hipShift = Ease(hipShift, Math.Min(left.Depth(root), right.Depth(root)), HipSpeed);
        var leftPlace = left.PlaceFor(leftLeg.End, root, weight);
        var rightPlace = right.PlaceFor(rightLeg.End, root, weight);
        var sunk = stoop.Measure(Bones, root, GroundLayers, weight);
        hips.Position += Vector3.UnitY * ((hipShift + stepLeft) * weight - sunk);
        left.Stand(leftLeg, leftPlace, weight);
        right.Stand(rightLeg, rightPlace, weight);
        stoop.Bend(Bones, sunk, Transform.Right);
    }

    /// What the object jumps by, the hips do over the next moments.
    void NoticeStep(Vector3 root)
    {
        var way = root - lastPlace;
        lastPlace = root;
        var flat = new Vector2(way.X, way.Z).Length();
        var jump = Math.Abs(way.Y) > flat * SteepestWalk + 0.002f && Math.Abs(way.Y) < Reach && IsOnGround ? way.Y : 0;
        stepLeft = Math.Clamp(Ease(stepLeft, 0, StepSpeed) - jump, -Reach, Reach);
    }

    static float Ease(float value, float target, float speed) => value + (target - value) * (1 - MathF.Exp(-speed * Time.Delta));

    sealed class Foot
    {
        float restHeight = float.MaxValue;
        float planted;
        Vector3 normal = Vector3.UnitY;

        /// In the world; null where nothing is found.
        internal float? Ground { get; set; }

        internal void Look(GroundIk owner, Transform ankle, Vector3 root)
        {
            var place = ankle.Position;
            restHeight = Math.Min(restHeight, Math.Max(place.Y - root.Y, 0.04f));
            planted = 1 - Math.Clamp((place.Y - root.Y - restHeight - 0.03f) / 0.15f, 0, 1);
            var (height, up) = (root.Y, Vector3.UnitY);
            if (PhysicsWorld.Ray(new Vector3(place.X, root.Y + owner.Reach, place.Z), -Vector3.UnitY, out var hit, 2 * owner.Reach,
                owner.GroundLayers, TriggerRule.Ignore))
                (height, up) = (hit.Point.Y, hit.Normal.Y > 0.5f ? hit.Normal : Vector3.UnitY);
            Ground = Ease(Ground ?? height, height, FootSpeed);
            normal = Vector3.Normalize(Vector3.Lerp(normal, up, 1 - MathF.Exp(-FootSpeed * Time.Delta)));
        }

        /// How far below the object the ground of a standing foot is; above it for positive values.
        internal float Depth(Vector3 root) => (Ground!.Value - root.Y) * planted;

        internal Vector3 PlaceFor(Transform ankle, Vector3 root, float weight) =>
            ankle.Position + Vector3.UnitY * ((Ground!.Value - root.Y) * weight);

        internal void Stand(Limb leg, Vector3 place, float weight)
        {
            leg.Reach(place);
            leg.End.Rotation = Quaternion.Normalize(Turns.Share(Turns.Between(Vector3.UnitY, normal), planted * weight) * leg.End.Rotation);
        }
    }
}
