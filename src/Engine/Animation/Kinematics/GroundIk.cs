using Engine.Physics;

namespace Engine.Animation;

/// <summary>
/// Places the feet of a person on the real ground below them, such as slopes, stairs and kerbs. The hips sink as far as the lower foot
/// needs and follow steps of the object smoothly. Under a low ceiling the person stoops. Needs a running animation, because the changes are
/// added to each new pose.
/// </summary>
[RunOrder(FullBodyIk.LastOrder - 1)]
public sealed class GroundIk : Behaviour
{
    /// <summary>Ratio of height to distance above which a movement counts as a step. No walkable slope is as steep.</summary>
    const float SteepestWalk = 1.3f;

    /// <summary>Rate per second at which a foot follows the ground.</summary>
    const float FootSpeed = 25;

    /// <summary>Rate per second at which the hips follow the feet.</summary>
    const float HipSpeed = 12;

    /// <summary>Rate per second at which the hips make up for a step.</summary>
    const float StepSpeed = 11;

    /// <summary>Rate per second at which the whole effect fades in and out.</summary>
    const float FadeSpeed = 10;

    readonly Foot left = new(), right = new();
    readonly Stoop stoop = new();
    LayerPlayer? player;
    FullBodyIk? body;
    Vector3 lastPlace;
    float hipShift;
    float stepLeft;
    float weight;

    /// <summary>Layers on which a person can stand.</summary>
    public int GroundLayers { get; set; } = Layers.All;

    /// <summary>Greatest height difference in metres, up or down, between the object and the ground on which a foot is placed.</summary>
    public float Reach { get; set; } = 0.45f;

    /// <summary>Set to false in the air and in water, where the feet keep the animated pose.</summary>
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

    /// <summary>Detects sudden changes of the object's height, which the hips then make up for smoothly.</summary>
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

        /// <summary>Height of the ground below the foot in world space; null before it was measured.</summary>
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

        /// <summary>Returns the height of the ground below a standing foot relative to the object, negative if it is lower.</summary>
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
