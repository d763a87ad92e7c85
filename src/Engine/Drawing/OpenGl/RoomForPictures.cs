using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Where the processor draws, new pictures lie in main memory, which the system hands over page by page as it is first
/// written to: a large shadow map would hold up its frame for 0.1 s. So this takes memory from the C library, lets other threads
/// write to it, and gives it back; the driver gets it next.
sealed class RoomForPictures
{
    /// Larger ones don't stay with the C library.
    const int BlockSize = 31 << 20;

    const int PageSize = 4096;

    Quality? known;
    long size;
    Task<nint>[] blocks = [];

    internal bool IsBeingMade => blocks.Length > 0;

    /// In each frame, with the quality that is coming.
    internal void MakeFor(Quality quality, Vector2 screen)
    {
        if (IsBeingMade && Array.TrueForAll(blocks, static block => block.IsCompleted))
            GiveBack();
        if (ReferenceEquals(known, quality) || IsBeingMade)
            return;
        var needed = SizeOf(quality, screen);
        if (known != null && needed > size)
            blocks = [.. Enumerable.Range(0, (int)(needed / BlockSize) + 1).Select(static _ => Take())];
        (known, size) = (quality, needed);
    }

    /// Three maps of the sun's shadow, and the scene with its depth and a copy.
    static long SizeOf(Quality quality, Vector2 screen) => 3L * sizeof(ushort) * quality.ShadowMapSize * quality.ShadowMapSize
        + (long)(screen.X * screen.Y * quality.RenderScale * quality.RenderScale) * 3 * sizeof(int);

    /// Each thread has memory of its own in the C library, so the one that draws takes it.
    static unsafe Task<nint> Take()
    {
        var block = (nint)NativeMemory.Alloc(BlockSize);
        return Task.Run(() =>
        {
            for (var i = 0; i < BlockSize; i += PageSize)
                ((byte*)block)[i] = 0;
            return block;
        });
    }

    unsafe void GiveBack()
    {
        foreach (var block in blocks)
            NativeMemory.Free((void*)block.Result);
        blocks = [];
    }
}
