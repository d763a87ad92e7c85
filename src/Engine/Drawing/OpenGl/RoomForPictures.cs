using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>
/// Prepares memory for larger pictures of a software renderer. The system provides memory page by page at the first write, which would
/// delay a frame by 0.1 s for a large shadow map. So this class allocates blocks, lets other threads write to them and frees them, and the
/// C library then gives them to the driver.
/// </summary>
sealed class RoomForPictures
{
    /// <summary>Bytes per block. The C library returns larger blocks to the system when they are freed.</summary>
    const int BlockSize = 31 << 20;

    const int PageSize = 4096;

    Quality? known;
    long size;
    Task<nint>[] blocks = [];

    internal bool IsBeingMade => blocks.Length > 0;

    /// <summary>Starts or finishes the preparation for a coming quality. Called once per frame.</summary>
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

    /// <summary>Returns the bytes for three shadow maps, and for the scene with its depth and a copy.</summary>
    static long SizeOf(Quality quality, Vector2 screen) => 3L * sizeof(ushort) * quality.ShadowMapSize * quality.ShadowMapSize
        + (long)(screen.X * screen.Y * quality.RenderScale * quality.RenderScale) * 3 * sizeof(int);

    /// <summary>
    /// Allocates a block on the calling thread, because the C library keeps separate memory for each thread. Another thread writes to its
    /// pages.
    /// </summary>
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
