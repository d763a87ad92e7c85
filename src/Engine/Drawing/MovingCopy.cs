namespace Engine.Drawing;

/// One of many copies of a mesh: its place in the world, the colours of slots 1 and 2, and what lets shaders vary it.
public readonly record struct MovingCopy(Matrix4x4 Place, Color32 First, Color32 Second, uint Seed = 0)
{
    public MovingCopy(in Matrix4x4 place) : this(place, new Color32(255, 255, 255), new Color32(255, 255, 255)) { }

    /// For a mesh with bones.
    public PoseAt Pose { get; init; }

    /// For a mesh without bones that was hit: by how many metres its surface gives way, and where in its swing it is. Below 0
    /// it is burnt out, and stays as it is bent.
    public (float Deviation, float Lerp) Hit { get; init; }

    /// Where its colours begin in the palette of the material, if that has one for all copies.
    public int FirstColor { get; init; }
}
