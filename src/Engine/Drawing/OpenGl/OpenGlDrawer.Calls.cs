/*
 * Turns the packet's draw calls into OpenGL calls. Draw(Range) picks a program for each call, sets
 * the states that differ and passes the call on, either as part of a mesh or as quads from the
 * stream buffer. The fields for program, mesh, blending and culling mirror the state of OpenGL, so
 * code that changes that state directly has to restore it or reset the field. DrawEverywhere
 * serves passes that cover a whole target and need no mesh.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// <summary>
    /// 16,384 quads have 65,536 vertices, so the highest index is 65,535, the largest that a ushort
    /// holds. A greater number would make the indices wrap around.
    /// </summary>
    const int QuadsAtOnce = 1 << 14;

    /// <summary>Triangles after which a software renderer is told to begin, so that its threads don't wait for the whole picture.</summary>
    const int Portion = 12_000;

    /// <summary>
    /// The byte offset in the stream buffer at which the quads' vertices begin, and the value of
    /// triangles at the last flush.
    /// </summary>
    int quadVertices, handedOver;

    // Current state of the graphics card, so that equal values aren't set again.
    GlProgram? program;
    GlMesh? mesh;
    Blend blend;
    bool isTwoSided, showsBacks;

    void Draw(Range range)
    {
        gl.BindVertexArray(layout);
        // Other passes bind their own programs and vertex arrays, so nothing is taken for granted
        // here and the first call binds its program and mesh.
        program = null;
        mesh = null;
        var (first, count) = range.GetOffsetAndLength(packet.Draws.Count);
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(packet.Draws).Slice(first, count))
        {
            var use = packet.Materials[call.Material];
            var wanted = programs.For(use.Material, call.Mesh is { Data.Weights.Length: > 0 },
                GlProgram.WantsLightMap(packet, call.Values, use.Values));
            if (wanted != program)
                gl.UseProgram(wanted.Handle);
            program = wanted;
            // Applied for each call, even if the program stays, because the values can differ
            // between two calls.
            program.Apply(packet, call.Values, use.Values, textures);
            SetBlend(use.Material.Blend);
            SetTwoSided(use.Material.IsTwoSided);
            SetShowsBacks(use.Material.ShowsBacks);
            if (use.Material.IsPlaceholder || call.Mesh is { IsPlaceholder: true } || wanted == programs.Missing)
                placeholders++;
            Draw(call);
            if (IsSoftware && triangles - handedOver > Portion)
            {
                gl.Flush();
                handedOver = triangles;
            }
        }
    }

    unsafe void Draw(in DrawCall call)
    {
        if (call.Mesh == null)
        {
            DrawQuads(call);
            return;
        }
        var copy = Get(call.Mesh);
        if (copy != mesh)
        {
            mesh = copy;
            gl.VertexArrayVertexBuffer(layout, 0, copy.Vertices, 0, (uint)Unsafe.SizeOf<Vertex>());
            // Some drivers crash over an empty binding, even where no shader reads it.
            gl.VertexArrayVertexBuffer(layout, WeightBinding, copy.IsSkinned ? copy.Weights : copy.Vertices, 0,
                (uint)Unsafe.SizeOf<BoneWeights>());
            gl.VertexArrayElementBuffer(layout, copy.Indices);
        }
        var part = call.Mesh.Data.Parts[call.Part];
        // With an index buffer bound, the pointer means an offset in bytes: a part whose first
        // index is 300 starts at byte 1200.
        gl.DrawElementsInstancedBaseInstance(PrimitiveType.Triangles, (uint)part.IndexCount, DrawElementsType.UnsignedInt,
            (void*)(part.FirstIndex * sizeof(uint)), (uint)call.InstanceCount, (uint)call.FirstInstance);
        draws++;
        triangles += part.IndexCount / 3 * call.InstanceCount;
    }

    unsafe void DrawQuads(in DrawCall call)
    {
        // The quads replace the vertex and index buffers of the layout. Without this, a following
        // call with the previous mesh would skip binding and read the quads' data.
        mesh = null;
        gl.VertexArrayVertexBuffer(layout, 0, stream.Handle, quadVertices, (uint)Unsafe.SizeOf<Vertex>());
        gl.VertexArrayVertexBuffer(layout, WeightBinding, stream.Handle, quadVertices, (uint)Unsafe.SizeOf<BoneWeights>());
        // Each batch uses the same indices from 0 on, and the base vertex moves them to its quads.
        // With FirstInstance 10 and 20,000 quads, the first batch draws 16,384 quads from vertex
        // 40, the second 3,616 from vertex 65,576.
        for (var first = 0; first < call.InstanceCount; first += QuadsAtOnce)
        {
            var count = Math.Min(call.InstanceCount - first, QuadsAtOnce);
            gl.VertexArrayElementBuffer(layout, quadIndices);
            gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)count * 6, DrawElementsType.UnsignedShort, null,
                (call.FirstInstance + first) * 4);
            draws++;
            triangles += count * 2;
        }
    }

    /// <summary>Creates the index buffer for all quads, with two triangles for each four vertices.</summary>
    static uint MakeQuadIndices(GL gl)
    {
        var indices = new ushort[QuadsAtOnce * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        // Index 8 belongs to quad 1, since 8 / 6 is 1, and to its third corner, so it becomes 4 +
        // 2 = 6. Quad 1 as a whole gets 4, 5, 6, 4, 6, 7.
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        var buffer = gl.CreateBuffer();
        gl.NamedBufferStorage<ushort>(buffer, (nuint)(indices.Length * sizeof(ushort)), indices, BufferStorageMask.None);
        return buffer;
    }

    /// <summary>
    /// Returns the mesh's buffers, and replaces them entirely if the mesh has a new version. The
    /// replacement is another object, so Draw notices the difference and binds it.
    /// </summary>
    GlMesh Get(Mesh wanted)
    {
        if (wanted.Copy is GlMesh copy && copy.Version == wanted.Version)
            return copy;
        wanted.Copy?.Delete();
        copy = new GlMesh(gl, wanted);
        wanted.Copy = copy;
        uploaded += copy.Size;
        return copy;
    }

    /// <summary>
    /// Draws one triangle with the given program. The bound vertex array supplies no mesh, so the
    /// shader has to place the three vertices itself.
    /// </summary>
    void DrawEverywhere(GlProgram with)
    {
        program = null;
        gl.UseProgram(with.Handle);
        gl.BindVertexArray(nothing);
        gl.DepthMask(false);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        // Restores the rule that SetBlend keeps: depth is written exactly while blending is off.
        gl.DepthMask(blend == Blend.None);
        draws++;
        triangles++;
    }

    /// <summary>Sets the blend mode. Alpha keeps the brightness of the background, which Finish.glsl needs.</summary>
    void SetBlend(Blend wanted)
    {
        if (wanted == blend)
            return;
        blend = wanted;
        // Blended surfaces write no depth, so they don't hide what is drawn behind them later.
        gl.DepthMask(wanted == Blend.None);
        if (wanted == Blend.None)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }
        gl.Enable(EnableCap.Blend);
        gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, wanted == Blend.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha,
            BlendingFactor.Zero, BlendingFactor.One);
    }

    /// <summary>
    /// Chooses which faces are culled. This has no visible effect while SetTwoSided has turned
    /// culling off.
    /// </summary>
    void SetShowsBacks(bool wanted)
    {
        if (wanted == showsBacks)
            return;
        showsBacks = wanted;
        gl.CullFace(wanted ? TriangleFace.Front : TriangleFace.Back);
    }

    void SetTwoSided(bool wanted)
    {
        if (wanted == isTwoSided)
            return;
        isTwoSided = wanted;
        if (wanted)
            gl.Disable(EnableCap.CullFace);
        else
            gl.Enable(EnableCap.CullFace);
    }
}
