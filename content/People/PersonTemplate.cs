using System.Text.Json.Serialization;
using System.Text.Json;

namespace People;

/// <summary>Makes the templates of people: the bones as a tree, and a renderer for each piece.</summary>
static class PersonTemplate
{
    static readonly JsonSerializerOptions json = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull };

    internal static string Write(string name, Outfit outfit) => Write(new Dictionary<string, object?>
    {
        ["name"] = name,
        ["components"] = new[] { new Dictionary<string, object> { ["$type"] = "LayerPlayer" }, new Dictionary<string, object>
            { ["$type"] = "BodyPartsMap" }, new Dictionary<string, object> { ["$type"] = "StandsOnGround" } },
        ["children"] = Parts(outfit, ""),
    });

    /// <summary>Returns the template of a person with a collider. Something else moves the person, such as the server or a path.</summary>
    internal static string Moved(string name, string kind, Outfit outfit, string part, Dictionary<string, object> bones,
        params object[] beside) => Write(new
    {
        name,
        tag = kind,
        layer = kind,
        components = new[]
        {
            new Dictionary<string, object> { ["$type"] = "RigidBody", ["IsKinematic"] = true },
            new() { ["$type"] = "CapsuleCollider", ["Radius"] = .3f, ["Height"] = 1.8f, ["Center"] = new[] { 0, .9f, 0 } },
            new() { ["$type"] = "LayerPlayer" }, new() { ["$type"] = "TimelinePlayer" }, new() { ["$type"] = "AnimationEventSound" },
            new() { ["$type"] = part },
        },
        children = new object[]
        {
            new
            {
                name = "Model",
                components = new[]
                {
                    new Dictionary<string, object> { ["$type"] = "BodyPartsMap" }, new() { ["$type"] = "StandsOnGround" },
                    new() { ["$type"] = "DefaultFace" }, bones,
                },
                children = Parts(outfit, "Model/"),
            },
        }.Concat(beside),
    });

    internal static string Write(object tree) => JsonSerializer.Serialize(tree, json);

    /// <summary>
    /// Returns the skeleton and the pieces. <paramref name="path"/> is the path of their parent object, with a slash at its end.
    /// </summary>
    internal static object[] Parts(Outfit outfit, string path)
    {
        var figure = outfit.Figure;
        var paths = new string[figure.Bones.Count];
        for (var i = 0; i < paths.Length; i++)
            paths[i] = (figure.Bones[i].Parent < 0 ? $"{path}Skeleton" : paths[figure.Bones[i].Parent]) + "/" + figure.Bones[i].Name;
        return [new { name = "Skeleton", children = new[] { BoneTree(figure, 0) } },
            .. outfit.AllPieces.Select(piece => Piece(outfit, piece, paths))];
    }

    static object Piece(Outfit outfit, string piece, string[] bones) => new
    {
        name = $"{Outfit.PlaceOf(piece)}Piece",
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "MeshRenderer",
                ["Material"] = "People/Cloth.mat",
                ["Mesh"] = $"People/{outfit.Figure.Name}/{piece}.mesh",
                ["Palette"] = outfit.Colors.Select(static color => $"#{color:X6}"),
                ["Bones"] = bones,
            },
        },
    };

    static object BoneTree(Figure figure, int bone)
    {
        var own = figure.Bones[bone];
        var parent = figure.Bones[bone].Parent;
        var place = own.Joint - (parent < 0 ? Vector3.Zero : figure.Bones[parent].Joint);
        object[] children = [.. Enumerable.Range(0, figure.Bones.Count).Where(child => figure.Bones[child].Parent == bone)
            .Select(child => BoneTree(figure, child)), .. Holders(figure, own)];
        return new { name = own.Name, position = new[] { place.X, place.Y, place.Z }, children = children.Length > 0 ? children : null };
    }

    /// <summary>Returns the objects on a bone that hold things: in the hands, and weapons on the back.</summary>
    static object[] Holders(Figure figure, Bone bone) => bone.Name switch
    {
        "RightHand" or "LeftHand" => [new { name = bone.Name == "RightHand" ? "weapon_holder" : "weapon_holder_l",
            position = new[] { (bone.End.X - bone.Joint.X) * .7f, (bone.End.Y - bone.Joint.Y) * .7f, 0 } }],
        "Chest" => [Back("weapon_back_l", -1), Back("weapon_back_r", 1)],
        _ => [],
    };

    /// <summary>
    /// Returns the place of a weapon on the back: flat and at an angle, with the stock behind the shoulder and the barrel down. Weapons are
    /// modelled for the hand, which points outwards and down at rest.
    /// </summary>
    static object Back(string name, int side)
    {
        var held = Core.Angles.Looking(new Vector3(.616f, -.788f, 0), Vector3.UnitZ);
        var angles = Core.Angles.FromRotation(Core.Angles.Looking(new Vector3(side * -.42f, -1, 0),
            Vector3.UnitX * side) * Quaternion.Conjugate(held));
        return new { name, position = new[] { side * .05f, .05f, -.165f }, angles = new[] { angles.X, angles.Y, angles.Z } };
    }
}
