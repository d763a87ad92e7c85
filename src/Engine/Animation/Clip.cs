namespace Engine.Animation;

/// <summary>
/// An animation clip: the rotation of each bone relative to its parent, sampled at even intervals. Only the first bone also has positions.
/// </summary>
public sealed class Clip
{
    /// <summary>The clip's address, for log messages.</summary>
    public string Name { get; init; } = "clip";

    public required string[] Bones { get; init; }

    public required int FrameCount { get; init; }

    public float FramesPerSecond { get; init; } = 30;

    /// <summary>True if the last frame leads back to the first.</summary>
    public bool IsLooping { get; init; }

    /// <summary>Local rotations, frame after frame, with one entry for each bone in each frame.</summary>
    public required Quaternion[] Rotations { get; init; }

    /// <summary>Position of the first bone relative to its parent, one for each frame.</summary>
    public required Vector3[] Places { get; init; }

    /// <summary>
    /// Root motion: how far the whole body has moved since the start in metres, one entry for each frame and one for the end of the last
    /// frame. Empty if the body stays in place.
    /// </summary>
    public Vector3[] Ways { get; init; } = [];

    public float Length => Math.Max(IsLooping ? FrameCount : FrameCount - 1, 1) / FramesPerSecond;

    /// <summary>
    /// Reads the pose at a share of the clip's length. Beyond the end, a looping clip starts again and others keep their last frame.
    /// </summary>
    internal void Sample(float share, Quaternion[] rotations, out Vector3 place)
    {
        var (frame, next, between) = At(share);
        var (a, b) = (frame * Bones.Length, next * Bones.Length);
        for (var bone = 0; bone < Bones.Length; bone++)
            rotations[bone] = Mixing.Turn(Rotations[a + bone], Rotations[b + bone], between);
        place = Vector3.Lerp(Places[frame], Places[next], between);
    }

    /// <summary>Returns how far the body has moved since the start, in metres, including completed loops.</summary>
    internal Vector3 WayAt(float share)
    {
        if (Ways.Length == 0)
            return default;
        var rounds = IsLooping ? MathF.Floor(share) : 0;
        var at = Math.Clamp(share - rounds, 0, 1) * (Ways.Length - 1);
        var frame = Math.Min((int)at, Ways.Length - 1);
        return Ways[^1] * rounds + Vector3.Lerp(Ways[frame], Ways[Math.Min(frame + 1, Ways.Length - 1)], at - frame);
    }

    (int Frame, int Next, float Between) At(float share)
    {
        if (!IsLooping)
        {
            var at = Math.Clamp(share, 0, 1) * (FrameCount - 1);
            var frame = Math.Min((int)at, FrameCount - 1);
            return (frame, Math.Min(frame + 1, FrameCount - 1), at - frame);
        }
        var place = (share - MathF.Floor(share)) * FrameCount;
        var first = Math.Min((int)place, FrameCount - 1);
        return (first, (first + 1) % FrameCount, place - first);
    }
}
