using System.Numerics;

namespace Veyra.Stage.Avatar;

/// Gives a body other proportions: a control, such as "Strong", drives sliders, and these change bones from how they are by themselves.
/// Clips only turn bones, so that stays; the hips, which they move, are left alone.
public sealed class BoneModification : Component
{
    const string Hips = "Hips";

    /// No bone is made smaller.
    static readonly Vector3 least = new(.01f);

    readonly List<(Transform Bone, Vector3 Position, Vector3 Scale)> bones = [];

    public BoneSliderData[] boneSliders = [];

    /// For each control the places of its sliders.
    public Dictionary<string, int[]> boneDict = [];

    /// From 0 to 1.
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
            // What makes a bone larger leaves those behind it as they are.
            bone.LocalScale = scale * own / ChangeOf(bone.Parent).Scale;
        }
    }

    /// Where they are before the first change: those of the sliders, and what hangs directly on them.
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
