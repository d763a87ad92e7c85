namespace Engine.Drawing;

/// Where a copy of a mesh with bones finds its pose.
public readonly struct PoseAt
{
    internal readonly int FirstBone;

    /// From below: 24 bits for the first bone of the next frame and one more, 8 for its share. 0 where nothing is baked.
    internal readonly uint Next;

    internal PoseAt(int firstBone, int nextBone, float share)
    {
        FirstBone = firstBone;
        Next = (uint)nextBone + 1 | (uint)(Math.Clamp(share, 0, 1) * 255) << 24;
    }
}
