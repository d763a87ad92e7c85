namespace Engine.Drawing;

/// <summary>
/// One of many copies of a mesh: its world matrix, the colours of slots 1 and 2, and a number with which shaders vary it.
/// </summary>
public readonly record struct MovingCopy(Matrix4x4 Place, Color32 First, Color32 Second, uint Seed = 0)
{
    public MovingCopy(in Matrix4x4 place) : this(place, new Color32(255, 255, 255), new Color32(255, 255, 255)) { }

    /// <summary>Baked pose, for a mesh with bones.</summary>
    public PoseAt Pose { get; init; }

    /// <summary>
    /// Dents in a mesh without bones: Deviation is their depth in metres, Lerp the phase of their swing. A Lerp below 0 marks a burnt-out
    /// wreck, which stays bent.
    /// </summary>
    public (float Deviation, float Lerp) Hit { get; init; }

    /// <summary>Index of the copy's first colour in the material's palette, if that palette holds the colours of all copies.</summary>
    public int FirstColor { get; init; }
}
