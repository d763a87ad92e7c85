namespace Engine.Drawing;

/// <summary>The position of a mesh's pose in BakedPoses.</summary>
public readonly struct PoseAt
{
    internal readonly int FirstBone;

    /// <summary>
    /// The lower 24 bits hold the index of the next frame's first bone plus one, the upper 8 bits that frame's share. 0 without a baked
    /// pose.
    /// </summary>
    internal readonly uint Next;

    internal PoseAt(int firstBone, int nextBone, float share)
    {
        FirstBone = firstBone;
        Next = (uint)nextBone + 1 | (uint)(Math.Clamp(share, 0, 1) * 255) << 24;
    }
}
