using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    static readonly int viewSize = Unsafe.SizeOf<ViewConstants>();

    /// <summary>Size of a view's constants in the buffer. OpenGL requires offsets that are multiples of 256.</summary>
    static readonly int viewStride = (viewSize + 255) / 256 * 256;

    readonly List<byte> viewBytes = [];

    /// <summary>Uploads the packet's data and returns the offset of the first view's constants.</summary>
    int Upload()
    {
        viewBytes.Clear();
        foreach (ref readonly var view in CollectionsMarshal.AsSpan(packet.Views))
        {
            var at = viewBytes.Count;
            CollectionsMarshal.SetCount(viewBytes, at + viewStride);
            MemoryMarshal.Write(CollectionsMarshal.AsSpan(viewBytes)[at..], view.Constants);
        }
        stream.Begin(StreamBuffer.SizeOf(packet.Instances) + StreamBuffer.SizeOf(packet.Colors) + StreamBuffer.SizeOf(packet.Bones)
            + StreamBuffer.SizeOf(packet.Quads) + StreamBuffer.SizeOf(packet.Lamps) + StreamBuffer.SizeOf(packet.InterfacePieces)
            + StreamBuffer.SizeOf(viewBytes));
        var instances = stream.Write(packet.Instances);
        BindStorage(1, stream.Write(packet.Colors), packet.Colors.Count * Unsafe.SizeOf<Color32>());
        quadVertices = stream.Write(packet.Quads);
        var lampLights = stream.Write(packet.Lamps);
        if (packet.Lamps.Count > 0)
            BindStorage(3, lampLights, packet.Lamps.Count * Unsafe.SizeOf<LampLight>());
        var interfacePieces = stream.Write(packet.InterfacePieces);
        if (packet.InterfacePieces.Count > 0)
            BindStorage(4, interfacePieces, packet.InterfacePieces.Count * Unsafe.SizeOf<InterfaceInstance>());
        var bones = stream.Write(packet.Bones);
        if (packet.Bones.Count > 0)
            BindStorage(2, bones, packet.Bones.Count * Unsafe.SizeOf<BoneMatrix>());
        BindPoses();
        gl.VertexArrayVertexBuffer(layout, InstanceBinding, stream.Handle, instances, (uint)Unsafe.SizeOf<Instance>());
        return stream.Write(viewBytes);

        void BindStorage(uint binding, int place, int size) =>
            gl.BindBufferRange(BufferTargetARB.ShaderStorageBuffer, binding, stream.Handle, place, (nuint)size);
    }

    /// <summary>
    /// Copies meshes and textures that are new in this frame to the card before anything is drawn. Some drivers run commands on a thread of
    /// their own, and creating a buffer waits until that thread has run all earlier commands.
    /// </summary>
    void CopyToCard()
    {
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(packet.Draws))
            if (call.Mesh != null)
                Get(call.Mesh);
        foreach (var (_, texture) in packet.Textures)
            textures.Get(texture);
    }

    void BindPoses()
    {
        // Skinned shaders require a buffer here even without a crowd.
        if (packet.Poses is not { IsDisposed: false } poses)
        {
            gl.BindBufferBase(BufferTargetARB.ShaderStorageBuffer, 5, stream.Handle);
            return;
        }
        if (poses.Copy is not GlPoses copy)
        {
            poses.Copy = copy = new GlPoses(gl, poses);
            uploaded += copy.Size;
        }
        gl.BindBufferBase(BufferTargetARB.ShaderStorageBuffer, 5, copy.Handle);
    }
}
