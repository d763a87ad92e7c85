namespace Engine.Animation;

/// The bones of a person by the part that they play, found by name below an object. What the body lacks is null.
public sealed class BodyBones
{
    public BodyBones(Transform root)
    {
        Hips = Find("Hips");
        Spine = Find("Spine");
        Chest = Find("Chest");
        UpperChest = Find("UpperChest");
        Neck = Find("Neck");
        Head = Find("Head");
        LeftClavicle = Find("LeftClavicle");
        RightClavicle = Find("RightClavicle");
        LeftArm = Arm("Left");
        RightArm = Arm("Right");
        LeftLeg = Leg("Left");
        RightLeg = Leg("Right");

        Transform? Find(string name) => root.FindDeep(name);
        Limb? Arm(string side) => Join($"{side}UpperArm", $"{side}Forearm", $"{side}Hand");
        Limb? Leg(string side) => Join($"{side}Thigh", $"{side}Shin", $"{side}Foot");
        Limb? Join(string upper, string lower, string end) =>
            Find(upper) is { } a && Find(lower) is { } b && Find(end) is { } c ? new Limb(a, b, c) : null;
    }

    public Transform? Hips { get; }

    public Transform? Spine { get; }

    public Transform? Chest { get; }

    public Transform? UpperChest { get; }

    public Transform? Neck { get; }

    public Transform? Head { get; }

    public Transform? LeftClavicle { get; }

    public Transform? RightClavicle { get; }

    public Limb? LeftArm { get; }

    public Limb? RightArm { get; }

    public Limb? LeftLeg { get; }

    public Limb? RightLeg { get; }

    /// Turns the upper body about the world's up by these degrees, a part of it in each bone of the back.
    /// Comes on top of the pose, so once after each animation.
    public void Twist(float degrees)
    {
        // A back without an upper chest turns its chest for both.
        Turn(Spine, 0.4f);
        Turn(Chest, UpperChest == null ? 0.6f : 0.3f);
        Turn(UpperChest, 0.3f);

        void Turn(Transform? bone, float share)
        {
            if (bone != null)
                bone.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * share * Angles.ToRadians) * bone.Rotation;
        }
    }
}
