using System.Text.Json;
using Limb = (string Part, string Bone, float Mass, float Forwards, float Backwards, float Aside, float Turn);

namespace People;

/// <summary>Makes the ragdolls: bodies that fall by physics. Sizes are those of the figure, masses those of a person of 70 kg.</summary>
static class RagdollAssets
{
    /// <summary>
    /// Parts with their mass in kilogrammes, and how far they bend forwards, backwards and to either side, and turn, in degrees.
    /// </summary>
    static readonly Limb[] parts =
    [
        ("Pelvis", "Hips", 14, 0, 0, 0, 0), ("Spine", "Spine", 22, 25, 10, 12, 15), ("Head", "Head", 5, 30, 20, 20, 35),
        ("LeftThigh", "LeftThigh", 8, 65, 15, 20, 15), ("RightThigh", "RightThigh", 8, 65, 15, 20, 15),
        ("LeftCalf", "LeftShin", 4, 0, 90, 4, 4), ("RightCalf", "RightShin", 4, 0, 90, 4, 4),
        ("LeftUpperArm", "LeftUpperArm", 2, 90, 30, 60, 45), ("RightUpperArm", "RightUpperArm", 2, 90, 30, 60, 45),
        ("LeftForearm", "LeftForearm", 1.5f, 100, 0, 4, 4), ("RightForearm", "RightForearm", 1.5f, 100, 0, 4, 4),
    ];

    internal static void Add(IOutput output, string name, Figure figure) =>
        output.AddText($"Config/CharacterCustomizeConfig/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "RagdollColliderConfig", ["ragdollColliderConfigs"] =
            parts.ToDictionary(static part => part.Part, part => Collider(figure, part)),
        }), "data");

    static object Collider(Figure figure, Limb part)
    {
        var bone = figure[part.Bone];
        var end = part.Part == "Spine" ? figure["Neck"].Joint : bone.End;
        var way = end - bone.Joint;
        var along = Vector3.Normalize(way);
        // Capsules are upright, so slanting limbs such as arms get a ball.
        var isUpright = MathF.Abs(along.Y) > .9f;
        return new
        {
            colliderType = isUpright ? "Capsule" : "Sphere",
            center = Numbers(way / 2),
            radius = isUpright ? bone.Radius : way.Length() * .36f,
            height = way.Length() + bone.Radius,
            mass = part.Mass,
            drag = .1f,
            angularDrag = 1.5f,
            hasJoint = part.Part != "Pelvis",
            axis = Numbers(Vector3.Normalize(Vector3.Cross(Vector3.UnitZ, along))),
            swingAxis = Numbers(Vector3.UnitZ),
            lowTwistLimit = -part.Forwards,
            highTwistLimit = part.Backwards,
            swing1Limit = part.Aside,
            swing2Limit = part.Turn,
        };
    }

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];
}
