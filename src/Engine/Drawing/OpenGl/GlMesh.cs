/*
 * Uploads the vertices, indices and any bone weights of a mesh once, in the constructor, and notes
 * the mesh's version at that time. Later changes to the mesh don't reach these buffers.
 */
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The OpenGL buffers of a mesh.</summary>
sealed class GlMesh : DeviceCopy
{
    readonly GL gl;

    internal GlMesh(GL gl, Mesh mesh)
    {
        this.gl = gl;
        Version = mesh.Version;
        var data = mesh.Data;
        Vertices = Make<Vertex>(data.Vertices);
        Indices = Make<uint>(data.Indices);
        if (data.Weights.Length > 0)
            Weights = Make<BoneWeights>(data.Weights);
    }

    internal uint Vertices { get; }

    internal uint Indices { get; }

    internal uint Weights { get; }

    internal bool IsSkinned => Weights != 0;

    internal int Size { get; private set; }

    internal override void Delete()
    {
        gl.DeleteBuffer(Vertices);
        gl.DeleteBuffer(Indices);
        if (Weights != 0)
            gl.DeleteBuffer(Weights);
    }

    /// <summary>
    /// Adds the bytes to Size and returns the new buffer. OpenGL rejects storage of size 0, so
    /// empty content yields a buffer without storage, which Delete can still free.
    /// </summary>
    uint Make<T>(ReadOnlySpan<T> content) where T : unmanaged
    {
        var size = content.Length * Unsafe.SizeOf<T>();
        Size += size;
        var buffer = gl.CreateBuffer();
        if (size > 0)
            gl.NamedBufferStorage(buffer, (nuint)size, content, BufferStorageMask.None);
        return buffer;
    }
}
