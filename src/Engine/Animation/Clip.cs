namespace Engine.Animation;

/// A movement: how each bone is turned against its parent, at even times. The first bone also moves.
public sealed class Clip
{
    /// By its path, for messages.
    public string Name { get; init; } = "clip";

    public required string[] Bones { get; init; }

    public required int FrameCount { get; init; }

    public float FramesPerSecond { get; init; } = 30;

    /// Its last frame leads on to its first.
    public bool IsLooping { get; init; }

    /// Frame after frame, with one for each bone.
    public required Quaternion[] Rotations { get; init; }

    /// Of the first bone, in its parent, frame after frame.
    public required Vector3[] Places { get; init; }

    /// How far the whole body has come since the start, frame after frame, and at the end of the last one.
    /// Empty when it stays where it is.
    public Vector3[] Ways { get; init; } = [];

    public float Length => Math.Max(IsLooping ? FrameCount : FrameCount - 1, 1) / FramesPerSecond;

    /// The pose at this share of its length. Beyond the end a loop starts again, and others rest.
    internal void Sample(float share, Quaternion[] rotations, out Vector3 place)
    {
        var (frame, next, between) = At(share);
        var (a, b) = (frame * Bones.Length, next * Bones.Length);
        for (var bone = 0; bone < Bones.Length; bone++)
            rotations[bone] = Mixing.Turn(Rotations[a + bone], Rotations[b + bone], between);
        place = Vector3.Lerp(Places[frame], Places[next], between);
    }

    /// Metres since the start, counted through all rounds.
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
