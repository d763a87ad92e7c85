/*
 * Uploads the bone matrices of baked poses once into a buffer that can't be rewritten from main
 * memory afterwards; Size is its length in bytes, and Delete frees it.
 */
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The OpenGL buffer of baked poses.</summary>
sealed class GlPoses : DeviceCopy
{
    readonly GL gl;

    internal GlPoses(GL gl, BakedPoses poses)
    {
        this.gl = gl;
        Handle = gl.CreateBuffer();
        Size = poses.Bones.Length * Unsafe.SizeOf<BoneMatrix>();
        gl.NamedBufferStorage<BoneMatrix>(Handle, (nuint)Size, poses.Bones, BufferStorageMask.None);
    }

    internal uint Handle { get; }

    internal int Size { get; }

    internal override void Delete() => gl.DeleteBuffer(Handle);
}
