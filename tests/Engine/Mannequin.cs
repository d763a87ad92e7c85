/*
 * Builds the person on whom the kinematics tests work, from a table of bones with their parents
 * and local places. Make creates the bones and plays a clip from Still, which holds them unturned.
 * Tests use further clips from Still as motions to change or to let end.
 */
using System.Numerics;
using Engine.Animation;
using Engine;

namespace EngineTests;

/// <summary>A standing person of 1.8 m made of bones only. Without an animation only the tests move him.</summary>
static class Mannequin
{
    /// <summary>
    /// A parent must come before its children, because Make looks it up among the bones already
    /// made. The order is also that of the rotations in a clip. Places are relative to the parent:
    /// the left knee is at 0.95 - 0.03 - 0.42 = 0.5 m.
    /// </summary>
    static readonly (string Name, string Parent, Vector3 Place)[] bones =
    [
        ("Hips", "", new(0, 0.95f, 0)), ("Spine", "Hips", new(0, 0.1f, 0)), ("Chest", "Spine", new(0, 0.15f, 0)),
        ("Neck", "Chest", new(0, 0.2f, 0)), ("Head", "Neck", new(0, 0.08f, 0)),
        ("LeftClavicle", "Chest", new(-0.03f, 0.18f, 0)), ("LeftUpperArm", "LeftClavicle", new(-0.14f, 0, 0)),
        ("LeftForearm", "LeftUpperArm", new(0, -0.27f, -0.01f)), ("LeftHand", "LeftForearm", new(0, -0.25f, 0.01f)),
        ("RightClavicle", "Chest", new(0.03f, 0.18f, 0)), ("RightUpperArm", "RightClavicle", new(0.14f, 0, 0)),
        ("RightForearm", "RightUpperArm", new(0, -0.27f, -0.01f)), ("RightHand", "RightForearm", new(0, -0.25f, 0.01f)),
        ("LeftThigh", "Hips", new(-0.1f, -0.03f, 0)), ("LeftShin", "LeftThigh", new(0, -0.42f, 0.02f)),
        ("LeftFoot", "LeftShin", new(0, -0.41f, -0.02f)),
        ("RightThigh", "Hips", new(0.1f, -0.03f, 0)), ("RightShin", "RightThigh", new(0, -0.42f, 0.02f)),
        ("RightFoot", "RightShin", new(0, -0.41f, -0.02f)),
    ];

    internal static SceneObject Make()
    {
        var person = new SceneObject("person");
        // An empty parent name puts the bone directly under the person.
        foreach (var (name, parent, place) in bones)
            new SceneObject(name, parent == "" ? person.Transform : person.Transform.FindDeep(parent)).Transform.LocalPosition = place;
        person.Add<LayerPlayer>().Play(new Transition { Motions = [new() { Clip = Still() }] });
        return person;
    }

    /// <summary>
    /// The single frame has one rotation for each bone and one place. Each call makes new lists, so
    /// a test can change its clip without affecting another.
    /// </summary>
    internal static Clip Still(bool isLooping = true) => new()
    {
        Bones = [.. bones.Select(static bone => bone.Name)], FrameCount = 1, IsLooping = isLooping,
        Rotations = [.. Enumerable.Repeat(Quaternion.Identity, bones.Length)], Places = [default],
    };
}
