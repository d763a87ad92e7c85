namespace Engine.Drawing;

/// Bodies posed beforehand, frame after frame of all their movements. They stay on the graphics card, so a crowd has no bones
/// of its own: each of its people points at the frame that he shows.
public sealed class BakedPoses(Matrix4x4[] bones, int bonesOfBody) : GraphicsResource("poses")
{
    /// From the mesh at rest to the posed one, body after body.
    internal BoneMatrix[] Bones { get; } = [.. bones.Select(static bone => new BoneMatrix(bone))];

    /// Between two frames, or the first alone, which costs half.
    public PoseAt At(int frame, int next = 0, float share = 0) => new(frame * bonesOfBody, next * bonesOfBody, share);
}
