/*
 * Builds the skeletons and measures of two bodies, a man and a woman. The private constructor adds
 * the bones from the hips outwards, so that a parent stands in the list before its children and
 * its index can be handed on to them. Both bodies get the same bone names in the same order, which
 * lets one list of names and parents serve for both. Y is up, the right side is +X and the toes
 * point to +Z.
 */
namespace People.Body;

/// <summary>The measures of a body. At rest all bones are unrotated, and the arms hang 52 degrees below horizontal.</summary>
sealed class Figure
{
    internal const float ArmSlope = 52;

    /// <summary>
    /// The first array gives the heights of the joints of hips, spine, chest, neck and head. The
    /// two vectors are shoulder and hip, as distance from the middle and height. Knee and ankle are
    /// heights too, whereas upper arm, forearm and hand are lengths.
    /// </summary>
    internal static readonly Figure Man = new("Man", isWoman: false,
        [.96f, 1.08f, 1.215f, 1.415f, 1.48f], new(.164f, 1.332f), .27f, .25f, .088f, new(.092f, .915f), .50f, .085f,
        [.050f, .046f, .034f], [.088f, .059f, .047f],
        [(.84f, .150f, .115f), (.93f, .158f, .118f), (1.04f, .150f, .108f), (1.16f, .168f, .118f), (1.26f, .178f, .128f),
            (1.33f, .142f, .112f), (1.385f, .094f, .088f), (1.43f, .070f, .070f)]);

    internal static readonly Figure Woman = new("Woman", isWoman: true,
        [.907f, 1.021f, 1.148f, 1.325f, 1.385f], new(.132f, 1.262f), .245f, .225f, .077f, new(.086f, .865f), .473f, .077f,
        [.041f, .0365f, .0275f], [.084f, .056f, .040f],
        [(.78f, .150f, .118f), (.865f, .163f, .122f), (.93f, .143f, .103f), (1.00f, .118f, .088f), (1.08f, .128f, .100f),
            (1.16f, .140f, .122f), (1.23f, .120f, .104f), (1.29f, .084f, .078f), (1.335f, .062f, .062f)]);

    readonly List<Bone> bones = [];

    Figure(string name, bool isWoman, float[] column, Vector2 shoulder, float upperArm, float forearm, float hand, Vector2 hip, float knee,
        float ankle,
        float[] arm, float[] leg, (float Y, float Width, float Depth)[] torso)
    {
        Name = name;
        // Must be set before the bones are added, since ToeWay depends on it.
        IsWoman = isWoman;
        Torso = torso;
        Arm = arm;
        Leg = leg;
        var hips = Add("Hips", -1, Up(column[0]), Up(column[1]), .13f);
        var spine = Add("Spine", hips, Up(column[1]), Up(column[2]), .13f);
        var chest = Add("Chest", spine, Up(column[2]), Up(column[3]), .13f);
        var neck = Add("Neck", chest, Up(column[3]), Up(column[4]), .05f);
        var head = Add("Head", neck, Up(column[4]), Up(column[4] + .2f), .11f);
        // HeadCenter looks up the bone Head, so the eyes can only be added after it.
        Add("Eyes", head, HeadCenter + new Vector3(0, -.008f, .1f), HeadCenter + new Vector3(0, -.008f, .12f), .02f);
        // The right side takes the indices 6 to 16 and the left 17 to 27, which makes 28 bones.
        foreach (var (side, prefix) in new[] { (1, "Right"), (-1, "Left") })
        {
            var (sin, cos) = MathF.SinCos(ArmSlope * Angles.ToRadians);
            // Direction of the hanging arm, with length 1. For the man's right arm it is about
            // (.616, -.788), so the wrist, .52 along it from the shoulder, lies at X .484 and Y
            // .922.
            var along = new Vector3(side * cos, -sin, 0);
            var joint = new Vector3(side * shoulder.X, shoulder.Y, 0);
            var clavicle = Add($"{prefix}Clavicle", chest, new Vector3(side * .03f, shoulder.Y + .02f, 0), joint, .05f);
            var upper = Add($"{prefix}UpperArm", clavicle, joint, joint + along * upperArm, arm[0]);
            var lower = Add($"{prefix}Forearm", upper, joint + along * upperArm, joint + along * (upperArm + forearm), arm[1]);
            var wrist = joint + along * (upperArm + forearm);
            var palm = Add($"{prefix}Hand", lower, wrist, wrist + along * hand, .03f);
            Add($"{prefix}Fingers", palm, wrist + along * hand, wrist + along * (hand * 2), .02f);
            var thigh = Add($"{prefix}Thigh", hips, new Vector3(side * hip.X, hip.Y, 0), new Vector3(side * hip.X, knee, 0), leg[0]);
            var shin = Add($"{prefix}Shin", thigh, new Vector3(side * hip.X, knee, 0), new Vector3(side * hip.X, ankle, 0), leg[1]);
            var foot = Add($"{prefix}Foot", shin, new Vector3(side * hip.X, ankle, 0), new Vector3(side * hip.X, .025f, ToeWay), .05f);
            Add($"{prefix}Toes", foot, new Vector3(side * hip.X, .025f, ToeWay), new Vector3(side * hip.X, .025f, ToeWay + .07f), .04f);
            // Bones for cloth that hangs before and behind the leg, such as a skirt.
            foreach (var part in new[] { "HemFront", "HemBack" })
                Add($"{prefix}{part}", hips, new Vector3(side * hip.X, hip.Y, 0), new Vector3(side * hip.X, knee, 0), .02f);
        }
    }

    internal string Name { get; }

    internal bool IsWoman { get; }

    internal IReadOnlyList<Bone> Bones => bones;

    /// <summary>Sections of the torso from bottom to top: height, half the width, half the depth.</summary>
    internal (float Y, float Width, float Depth)[] Torso { get; }

    /// <summary>Radii of the arm at shoulder, elbow and wrist.</summary>
    internal float[] Arm { get; }

    /// <summary>Radii of the leg at hip, knee and ankle.</summary>
    internal float[] Leg { get; }

    internal float HeadSize => IsWoman ? 1 : 1.06f;

    /// <summary>
    /// Measured from the joint of the head: for the man 1.48 + .132 = 1.612 high.
    /// </summary>
    internal Vector3 HeadCenter => this["Head"].Joint + new Vector3(0, .132f, .012f);

    /// <summary>
    /// How far the joint of the toes lies ahead of the ankle.
    /// </summary>
    internal float ToeWay => IsWoman ? .113f : .125f;

    /// <summary>
    /// Searches the list from its start at each use, and throws if no bone has the name.
    /// </summary>
    internal Bone this[string name] => bones.Find(bone => bone.Name == name)
        ?? throw new KeyNotFoundException($"There is no bone '{name}'.");

    /// <summary>
    /// Returns the index of the new bone, which its children take as their parent; the root has -1.
    /// </summary>
    int Add(string name, int parent, Vector3 joint, Vector3 end, float radius)
    {
        bones.Add(new Bone(name, parent, joint, end, radius));
        return bones.Count - 1;
    }

    static Vector3 Up(float y) => new(0, y, 0);
}
