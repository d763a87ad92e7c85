using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>
/// The buffer for all data that changes in each frame. It has space for three frames, so that the program needn't wait for the graphics
/// card to finish the last one.
/// </summary>
sealed unsafe class StreamBuffer(GL gl) : IDisposable
{
    const int Frames = 3;

    /// <summary>Alignment in bytes that satisfies all graphics cards for any kind of buffer use.</summary>
    const int Alignment = 256;

    readonly nint[] fences = new nint[Frames];
    byte* memory;
    int capacity;
    int frame;
    int used;

    internal uint Handle { get; private set; }

    /// <summary>Bytes written in the current frame.</summary>
    internal int Used => used;

    internal static int SizeOf<T>(List<T> list) where T : unmanaged => list.Count * Unsafe.SizeOf<T>() + Alignment;

    internal void Begin(int needed)
    {
        // Creates the fence of the last frame. Some drivers run commands on a thread of their own and wait for it before they return a
        // fence. By now that thread has finished, while at the end of the frame it would have had most of its work to do.
        if (capacity > 0)
            fences[frame] = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        frame = (frame + 1) % Frames;
        used = 0;
        if (needed > capacity)
            Grow(needed);
        if (fences[frame] == 0)
            return;
        gl.ClientWaitSync(fences[frame], SyncObjectMask.Bit, ulong.MaxValue);
        gl.DeleteSync(fences[frame]);
        fences[frame] = 0;
    }

    /// <summary>Copies the content and returns its offset in the buffer.</summary>
    internal int Write<T>(List<T> content) where T : unmanaged => Write<T>(CollectionsMarshal.AsSpan(content));

    internal int Write<T>(ReadOnlySpan<T> content) where T : unmanaged
    {
        var place = frame * capacity + used;
        var bytes = MemoryMarshal.AsBytes(content);
        bytes.CopyTo(new Span<byte>(memory + place, capacity - used));
        used += (bytes.Length + Alignment - 1) / Alignment * Alignment;
        return place;
    }

    public void Dispose()
    {
        foreach (ref var fence in fences.AsSpan())
        {
            if (fence != 0)
                gl.DeleteSync(fence);
            fence = 0;
        }
        if (Handle != 0)
            gl.DeleteBuffer(Handle);
        Handle = 0;
    }

    void Grow(int needed)
    {
        // The old buffer can be deleted now: OpenGL keeps its memory until the graphics card has finished with it.
        Dispose();
        capacity = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(needed, 1 << 18));
        Handle = gl.CreateBuffer();
        var size = (nuint)(capacity * Frames);
        gl.NamedBufferStorage(Handle, size, null,
            BufferStorageMask.MapWriteBit | BufferStorageMask.MapPersistentBit | BufferStorageMask.MapCoherentBit);
        memory = (byte*)gl.MapNamedBufferRange(Handle, 0, size,
            MapBufferAccessMask.WriteBit | MapBufferAccessMask.PersistentBit | MapBufferAccessMask.CoherentBit);
        if (memory == null)
            throw new InvalidOperationException(
                $"The graphics driver can't provide {size / 1024} KB for a frame. Close other programs or update the driver.");
    }
}
