namespace Engine.Animation;

/// <summary>Finds the bones of a humanoid body by name. Bones that the body doesn't have are null.</summary>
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

    /// <summary>
    /// Turns the upper body about the world's vertical axis, spread over the bones of the back. Changes the current pose, so call it once
    /// after each animation.
    /// </summary>
    public void Twist(float degrees)
    {
        // Without an upper chest, the chest takes over its share.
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
