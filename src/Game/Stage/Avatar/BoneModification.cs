using System.Numerics;

namespace Veyra.Stage.Avatar;

/// <summary>
/// Changes the proportions of a body. A control such as "Strong" drives several sliders, which move and scale bones. Animations only rotate
/// bones and therefore keep the changes; the hips are excluded, because animations move them.
/// </summary>
public sealed class BoneModification : Component
{
    const string Hips = "Hips";

    /// <summary>Minimum scale of a bone.</summary>
    static readonly Vector3 least = new(.01f);

    readonly List<(Transform Bone, Vector3 Position, Vector3 Scale)> bones = [];

    public BoneSliderData[] boneSliders = [];

    /// <summary>Indices of the sliders that each control drives.</summary>
    public Dictionary<string, int[]> boneDict = [];

    /// <summary>Sets a control to a value from 0 to 1.</summary>
    public void SetValue(string control, float value)
    {
        foreach (var slider in boneDict.GetValueOrDefault(control) ?? [])
            boneSliders[slider].Value = Math.Clamp(value, 0, 1);
        if (bones.Count == 0)
            Remember();
        foreach (var (bone, position, scale) in bones)
        {
            var (move, own) = ChangeOf(bone);
            bone.LocalPosition = position + Vector3.Transform(Vector3.Transform(move, Transform.Rotation),
                Quaternion.Inverse(bone.Parent!.Rotation));
            // The scale of the parent is compensated, so that it doesn't affect the bones attached to it.
            bone.LocalScale = scale * own / ChangeOf(bone.Parent).Scale;
        }
    }

    /// <summary>Stores the original positions and scales of all bones moved by sliders, and of their direct children.</summary>
    void Remember()
    {
        foreach (var name in boneSliders.SelectMany(static slider => slider.bones.Concat(slider.invertedBones)).Distinct())
            if (name != Hips && Transform.FindDeep(name) is { Parent: not null } found)
                foreach (var bone in found.Children.Prepend(found))
                    if (!bones.Exists(known => known.Bone == bone))
                        bones.Add((bone, bone.LocalPosition, bone.LocalScale));
    }

    (Vector3 Move, Vector3 Scale) ChangeOf(Transform bone)
    {
        var all = (Move: Vector3.Zero, Scale: Vector3.One);
        if (bone.Object.Name != Hips)
            foreach (var slider in boneSliders)
            {
                var (move, scale) = slider.ChangeOf(bone.Object.Name);
                all = (all.Move + move, all.Scale * scale);
            }
        return all with { Scale = Vector3.Max(all.Scale, least) };
    }
}
