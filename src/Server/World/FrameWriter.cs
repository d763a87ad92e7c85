using Veyra.Protocol;

namespace Veyra.Server.World;

/// Writes the frames of a scene. What many are told alike is written once, and copied for each of them.
sealed class FrameWriter
{
    readonly FrameDataUpdate one = new();
    byte[] shared = new byte[16 << 10], frame = new byte[16 << 10];
    int sharedLength, length;

    /// A new frame begins for all.
    internal void Clear() => sharedLength = 0;

    /// The frame of the next one.
    internal void Begin() => length = 0;

    internal Piece Share(PlayerDataUpdate news)
    {
        one.Clear();
        one.Players.ApplyOneData(news);
        return Share();
    }

    internal Piece Share(SceneEvent happened)
    {
        one.Clear();
        one.Event.ApplyOneData(happened);
        return Share();
    }

    internal Piece Share(SceneEntity entity)
    {
        one.Clear();
        entity.Write(one, isWhole: false);
        return Share();
    }

    /// For the one whose frame is written now.
    internal void Add(Piece piece)
    {
        Reserve(ref frame, length + piece.Length);
        shared.AsSpan(piece.Start, piece.Length).CopyTo(frame.AsSpan(length));
        length += piece.Length;
    }

    /// With what he alone is told.
    internal ReadOnlySpan<byte> Finish(FrameDataUpdate own)
    {
        Reserve(ref frame, length + own.Size());
        return frame.AsSpan(0, own.MarshalTo(frame, length));
    }

    Piece Share()
    {
        var start = sharedLength;
        Reserve(ref shared, start + one.Size());
        sharedLength = one.MarshalTo(shared, start);
        return new Piece(start, sharedLength - start);
    }

    static void Reserve(ref byte[] buffer, int size)
    {
        if (buffer.Length < size)
            Array.Resize(ref buffer, PbFunc.FindNextPowerOf2(size));
    }

    /// Of what is shared in this frame.
    internal readonly record struct Piece(int Start, int Length);
}
