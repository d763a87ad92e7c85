namespace Engine.Drawing;

/// <summary>
/// Holds the bone matrices of all frames of all animations on the graphics card, so that the people of a crowd need no bones of their own.
/// </summary>
public sealed class BakedPoses(Matrix4x4[] bones, int bonesOfBody) : GraphicsResource("poses")
{
    /// <summary>
    /// The bone matrices of all frames, one frame after another. Each matrix leads from the mesh at rest to the posed mesh.
    /// </summary>
    internal BoneMatrix[] Bones { get; } = [.. bones.Select(static bone => new BoneMatrix(bone))];

    /// <summary>
    /// Returns a pose between two frames. <paramref name="share"/> is the weight of the second frame, from 0 to 1. With 0, only the first
    /// frame is read, which costs half as much.
    /// </summary>
    public PoseAt At(int frame, int next = 0, float share = 0) => new(frame * bonesOfBody, next * bonesOfBody, share);
}
