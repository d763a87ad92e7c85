using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Serialises the frames of a scene. Changes that several clients get are serialised once, and copied into each frame.</summary>
sealed class FrameWriter
{
    readonly FrameDataUpdate one = new();
    byte[] shared = new byte[16 << 10], frame = new byte[16 << 10];
    int sharedLength, length;

    /// <summary>Begins a new frame for all clients, and drops the shared pieces.</summary>
    internal void Clear() => sharedLength = 0;

    /// <summary>Begins the frame for the next client.</summary>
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

    /// <summary>Copies a shared piece into the current client's frame.</summary>
    internal void Add(Piece piece)
    {
        Reserve(ref frame, length + piece.Length);
        shared.AsSpan(piece.Start, piece.Length).CopyTo(frame.AsSpan(length));
        length += piece.Length;
    }

    /// <summary>Adds the data for this client only, and returns the finished frame.</summary>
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

    /// <summary>A range of the bytes that are shared in this frame.</summary>
    internal readonly record struct Piece(int Start, int Length);
}
