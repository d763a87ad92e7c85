using System.Text.Json;

namespace People;

/// <summary>Makes the ragdolls: bodies that fall by physics. Sizes are those of the figure, masses those of a person of 70 kg.</summary>
static class RagdollAssets
{
    /// <summary>
    /// Parts with their mass in kilogrammes, and their limits in degrees: twist along the limb, swing forwards and swing sideways.
    /// </summary>
    static readonly (string Part, string Bone, float Mass, float Twist, float Swing1, float Swing2)[] parts =
    [
        ("Pelvis", "Hips", 14, 0, 0, 0), ("Spine", "Spine", 22, 20, 30, 20), ("Head", "Head", 5, 35, 35, 30),
        ("LeftThigh", "LeftThigh", 8, 15, 70, 30), ("RightThigh", "RightThigh", 8, 15, 70, 30),
        ("LeftCalf", "LeftShin", 4, 5, 65, 4), ("RightCalf", "RightShin", 4, 5, 65, 4),
        ("LeftUpperArm", "LeftUpperArm", 2, 40, 80, 70), ("RightUpperArm", "RightUpperArm", 2, 40, 80, 70),
        ("LeftForearm", "LeftForearm", 1.5f, 30, 70, 10), ("RightForearm", "RightForearm", 1.5f, 30, 70, 10),
    ];

    internal static void Add(IOutput output, string name, Figure figure) =>
        output.AddText($"Config/CharacterCustomizeConfig/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "RagdollColliderConfig", ["ragdollColliderConfigs"] =
            parts.ToDictionary(static part => part.Part, part => Collider(figure, part)),
        }), "data");

    static object Collider(Figure figure, (string Part, string Bone, float Mass, float Twist, float Swing1, float Swing2) part)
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
            axis = Numbers(along),
            swingAxis = Numbers(Vector3.UnitX - along * along.X is var side && side.LengthSquared() > .05f ? Vector3.Normalize(side)
                : Vector3.UnitZ),
            lowTwistLimit = -part.Twist,
            highTwistLimit = part.Twist,
            swing1Limit = part.Swing1,
            swing2Limit = part.Swing2,
        };
    }

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];
}
