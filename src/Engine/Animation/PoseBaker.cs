using Engine.Drawing;

namespace Engine.Animation;

/// Poses bodies in their clips beforehand, for crowds. All have the same bones, each after its parent; the first has parent -1.
public sealed class PoseBaker(string[] bones, int[] parents)
{
    readonly List<Matrix4x4> poses = [];

    /// Returns the number of the first frame. Offsets are those of the meshes that will be posed.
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

    /// Of one frame, from the mesh at rest.
    public Matrix4x4[] PoseAt(int frame) => [.. poses.GetRange(frame * bones.Length, bones.Length)];

    public BakedPoses Bake() => new([.. poses], bones.Length);
}
