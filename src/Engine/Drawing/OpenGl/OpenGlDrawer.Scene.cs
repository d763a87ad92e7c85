using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    const int QuadsAtOnce = 1 << 14;

    const int ShadowUnit = 0, MapUnit = 1, LampUnit = 2;

    const int LampPictureSize = 512;

    /// Uniform blocks may only begin at multiples of this.
    const int ViewStride = (ViewSize + 255) / 256 * 256;

    const int ViewSize = 2 * 64 + 15 * 16;

    static readonly Material skyMaterial = new("Sky");
    static readonly Material shadowMaterial = new("Shadow");
    static readonly Material lampMaterial = new("Lamps");

    readonly List<byte> viewBytes = [];
    int quadVertices;

    // What is set on the card, so that it is not set again.
    GlProgram? program;
    GlMesh? mesh;
    Blend blend;
    bool isTwoSided;

    /// Returns the place of the first view's constants.
    int Upload()
    {
        viewBytes.Clear();
        foreach (ref readonly var view in CollectionsMarshal.AsSpan(packet.Views))
        {
            var at = viewBytes.Count;
            CollectionsMarshal.SetCount(viewBytes, at + ViewStride);
            MemoryMarshal.Write(CollectionsMarshal.AsSpan(viewBytes)[at..], view.Constants);
        }
        stream.Begin(StreamBuffer.SizeOf(packet.Instances) + StreamBuffer.SizeOf(packet.Colors) + StreamBuffer.SizeOf(packet.Bones)
            + StreamBuffer.SizeOf(packet.Quads) + StreamBuffer.SizeOf(packet.Lamps) + StreamBuffer.SizeOf(packet.InterfacePieces) + StreamBuffer.SizeOf(viewBytes));
        var instances = stream.Write(packet.Instances);
        BindStorage(1, stream.Write(packet.Colors), packet.Colors.Count * Unsafe.SizeOf<Color32>());
        quadVertices = stream.Write(packet.Quads);
        interfacePieces = stream.Write(packet.InterfacePieces);
        var lampLights = stream.Write(packet.Lamps);
        if (packet.Lamps.Count > 0)
            BindStorage(3, lampLights, packet.Lamps.Count * Unsafe.SizeOf<LampLight>());
        var bones = stream.Write(packet.Bones);
        if (packet.Bones.Count > 0)
            BindStorage(2, bones, packet.Bones.Count * Unsafe.SizeOf<BoneMatrix>());
        gl.VertexArrayVertexBuffer(layout, InstanceBinding, stream.Handle, instances, (uint)Unsafe.SizeOf<Instance>());
        return stream.Write(viewBytes);

        void BindStorage(uint binding, int place, int size) =>
            gl.BindBufferRange(BufferTargetARB.ShaderStorageBuffer, binding, stream.Handle, place, (nuint)size);
    }

    void DrawShadows()
    {
        var work = packet.Shadow;
        var size = packet.Quality.ShadowMapSize;
        if (size == 0)
            return;
        if (shadowMap?.Size != size)
        {
            shadowMap?.Delete();
            textures.Forget();
            shadowMap = new GlShadowMap(gl, size);
        }
        gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
        gl.Enable(EnableCap.DepthClamp);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(true);
        // The far sides cast the shadow, so that no surface shades itself.
        gl.CullFace(TriangleFace.Front);
        shadowMap.Draw(work, drawCasters);
        gl.CullFace(TriangleFace.Back);
        gl.Disable(EnableCap.DepthClamp);
    }

    void DrawCasters(Range range, Matrix4x4 toMap)
    {
        gl.BindVertexArray(layout);
        (program, mesh, isTwoSided) = (null, null, false);
        var (first, count) = range.GetOffsetAndLength(packet.Draws.Count);
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(packet.Draws).Slice(first, count))
        {
            var wanted = programs.For(shadowMaterial, call.Mesh!.Data.Weights.Length > 0);
            if (wanted != program)
            {
                program = wanted;
                gl.UseProgram(program.Handle);
                gl.UniformMatrix4(0, 1, false, in toMap.M11);
            }
            Draw(call);
        }
    }

    void DrawView(int index, int constants)
    {
        ref readonly var view = ref CollectionsMarshal.AsSpan(packet.Views)[index];
        gl.BindBufferRange(BufferTargetARB.UniformBuffer, 0, stream.Handle, constants, ViewSize);
        if (view.Target is { } target)
        {
            // The first row of a texture is its upper one.
            gl.ClipControl(ClipControlOrigin.UpperLeft, ClipControlDepth.ZeroToOne);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, textures.Get(target.Texture).Framebuffer);
            gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        }
        else
        {
            gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, scene!.Handle);
            gl.Viewport(0, 0, (uint)scene.Width, (uint)scene.Height);
        }
        SetBlend(Blend.None);
        if (view.Clear == ClearFlags.Color)
            gl.ClearColor(view.Background.X, view.Background.Y, view.Background.Z, view.Background.W);
        if (view.Clear != ClearFlags.Nothing)
            gl.Clear(view.Clear == ClearFlags.Color ? ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit : ClearBufferMask.DepthBufferBit);

        if (shadowMap != null)
            textures.Bind(ShadowUnit, shadowMap.Complete);
        textures.Bind(MapUnit, packet.FromAbove ?? openSky);
        if (lamps != null)
            textures.Bind(LampUnit, lamps.Color);
        Draw(view.Solid);
        DrawPasses(view, FramePoint.AfterSolid);
        if (view.Clear == ClearFlags.Sky)
            DrawEverywhere(programs.For(skyMaterial));
        Draw(view.SeenThrough);
        DrawPasses(view, FramePoint.AfterScene);
        SetBlend(Blend.None);
        SetTwoSided(false);
    }

    void DrawPasses(in View view, FramePoint point)
    {
        var (first, count) = view.Passes.GetOffsetAndLength(packet.Passes.Count);
        foreach (ref readonly var pass in CollectionsMarshal.AsSpan(packet.Passes).Slice(first, count))
        {
            if (pass.Point != point)
                continue;
            if (!pass.CoversPicture)
            {
                Draw(pass.Draws);
                continue;
            }
            var use = packet.Materials[pass.Material];
            var with = programs.For(use.Material);
            with.Apply(packet, default, use.Values, textures);
            if (with.PictureUnit >= 0)
                textures.Bind(with.PictureUnit, CopyScene());
            SetBlend(use.Material.Blend);
            gl.Disable(EnableCap.DepthTest);
            DrawEverywhere(with);
            gl.Enable(EnableCap.DepthTest);
        }
    }

    uint CopyScene()
    {
        Fit(ref sceneCopy, scene!.Width, scene.Height, hasDepth: false);
        gl.CopyImageSubData(scene.Color, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
            sceneCopy!.Color, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0, (uint)scene.Width, (uint)scene.Height, 1);
        return sceneCopy.Color;
    }

    void DrawLamps()
    {
        if (packet.Lamps.Count == 0)
            return;
        lamps ??= new GlFramebuffer(gl, LampPictureSize, LampPictureSize, hasDepth: false, SizedInternalFormat.Rgba16f);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, lamps.Handle);
        gl.Viewport(0, 0, LampPictureSize, LampPictureSize);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        gl.UseProgram(programs.For(lampMaterial).Handle);
        gl.BindVertexArray(nothing);
        var area = packet.LampArea;
        gl.Uniform4(0, area.X, area.Y, area.Z, area.W);
        gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)packet.Lamps.Count);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
        gl.Enable(EnableCap.DepthTest);
        draws++;
        triangles += packet.Lamps.Count * 2;
    }

    void Draw(Range range)
    {
        gl.BindVertexArray(layout);
        (program, mesh) = (null, null);
        var (first, count) = range.GetOffsetAndLength(packet.Draws.Count);
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(packet.Draws).Slice(first, count))
        {
            var use = packet.Materials[call.Material];
            var wanted = programs.For(use.Material, call.Mesh is { Data.Weights.Length: > 0 });
            if (wanted != program)
                gl.UseProgram(wanted.Handle);
            program = wanted;
            program.Apply(packet, call.Values, use.Values, textures);
            SetBlend(use.Material.Blend);
            SetTwoSided(use.Material.IsTwoSided);
            if (use.Material.IsPlaceholder || call.Mesh is { IsPlaceholder: true } || wanted == programs.Missing)
                placeholders++;
            Draw(call);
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
            gl.VertexArrayVertexBuffer(layout, WeightBinding, copy.Weights, 0, copy.IsSkinned ? (uint)Unsafe.SizeOf<BoneWeights>() : 0);
            gl.VertexArrayElementBuffer(layout, copy.Indices);
        }
        var part = call.Mesh.Data.Parts[call.Part];
        gl.DrawElementsInstancedBaseInstance(PrimitiveType.Triangles, (uint)part.IndexCount, DrawElementsType.UnsignedInt,
            (void*)(part.FirstIndex * sizeof(uint)), (uint)call.InstanceCount, (uint)call.FirstInstance);
        draws++;
        triangles += part.IndexCount / 3 * call.InstanceCount;
    }

    unsafe void DrawQuads(in DrawCall call)
    {
        mesh = null;
        gl.VertexArrayVertexBuffer(layout, 0, stream.Handle, quadVertices, (uint)Unsafe.SizeOf<Vertex>());
        for (var first = 0; first < call.InstanceCount; first += QuadsAtOnce)
        {
            var count = Math.Min(call.InstanceCount - first, QuadsAtOnce);
            gl.VertexArrayElementBuffer(layout, quadIndices);
            gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)count * 6, DrawElementsType.UnsignedShort, null, (call.FirstInstance + first) * 4);
            draws++;
            triangles += count * 2;
        }
    }

    /// The same for all quads: two triangles over four corners.
    static uint MakeQuadIndices(GL gl)
    {
        var indices = new ushort[QuadsAtOnce * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        var buffer = gl.CreateBuffer();
        gl.NamedBufferStorage<ushort>(buffer, (nuint)(indices.Length * sizeof(ushort)), indices, BufferStorageMask.None);
        return buffer;
    }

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

    void DrawEverywhere(GlProgram with)
    {
        program = null;
        gl.UseProgram(with.Handle);
        gl.BindVertexArray(nothing);
        gl.DepthMask(false);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.DepthMask(true);
        draws++;
        triangles++;
    }

    /// Alpha holds the brightness of what lies behind, so it stays.
    void SetBlend(Blend wanted)
    {
        if (wanted == blend)
            return;
        blend = wanted;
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
