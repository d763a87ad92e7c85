using Engine.Drawing;

namespace Engine.Animation;

/// <summary>
/// Calculates the bone matrices of clips in advance, for crowds. All bodies have the same bones, each listed after its parent. The first
/// bone has parent -1.
/// </summary>
public sealed class PoseBaker(string[] bones, int[] parents)
{
    readonly List<Matrix4x4> poses = [];

    /// <summary>
    /// Adds frames of a clip and returns the index of the first. <paramref name="offsets"/> are the bone offsets of the meshes that will
    /// use the poses.
    /// </summary>
    public int Add(Clip clip, Matrix4x4[] offsets, int frames)
    {
        var first = poses.Count / bones.Length;
        var turns = new Quaternion[clip.Bones.Length];
        var numbers = Array.ConvertAll(bones, bone => Array.IndexOf(clip.Bones, bone));
        var placed = new Matrix4x4[bones.Length];
        for (var frame = 0; frame < frames; frame++)
        {
            clip.Sample((float)frame / (clip.IsLooping ? frames : Math.Max(frames - 1, 1)), turns, out var moved);
            for (var i = 0; i < bones.Length; i++)
            {
                var parent = parents[i];
                var local = numbers[i] < 0 ? Matrix4x4.Identity : Matrix4x4.CreateFromQuaternion(turns[numbers[i]]);
                local.Translation = (parent < 0 ? Vector3.Zero : offsets[parent].Translation) - offsets[i].Translation
                    + (numbers[i] == 0 ? moved : Vector3.Zero);
                placed[i] = parent < 0 ? local : local * placed[parent];
                poses.Add(offsets[i] * placed[i]);
            }
        }
        return first;
    }

    /// <summary>Returns the matrices of one frame, which transform the mesh from its rest pose.</summary>
    public Matrix4x4[] PoseAt(int frame) => [.. poses.GetRange(frame * bones.Length, bones.Length)];

    public BakedPoses Bake() => new([.. poses], bones.Length);
}
