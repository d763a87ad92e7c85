using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>
/// The sun's depth maps: a finished map of resting objects, a copy of it to which moving objects are added, and a spare map in which the
/// next one is drawn.
/// </summary>
sealed class GlShadowMap
{
    readonly record struct Map(uint Handle, int Size);

    readonly GL gl;
    readonly GlTextures textures;
    readonly uint framebuffer;
    Map complete, spare, still;

    /// <summary>Replaces the complete map when the size of the shadow map changes.</summary>
    Map coming;
    (int X, int Y, int Width, int Height) lastArea;

    internal GlShadowMap(GL gl, GlTextures textures, int size)
    {
        this.gl = gl;
        this.textures = textures;
        Fit(ref complete, size);
        framebuffer = gl.CreateFramebuffer();
        gl.NamedFramebufferDrawBuffer(framebuffer, ColorBuffer.None);
    }

    /// <summary>The map that shaders read.</summary>
    internal uint Complete => complete.Handle;

    /// <summary>Allocates one missing map per call. Allocating all at once would take as long as several frames.</summary>
    internal void MakeNext()
    {
        if (still == default)
            Fit(ref still, complete.Size);
        else if (spare == default)
            Fit(ref spare, complete.Size);
    }

    /// <summary>Clears the map that shaders read and makes it the current target.</summary>
    internal void Begin()
    {
        Aim(complete);
        ClearDepth();
    }

    internal void Draw(ShadowWork work, Action<Range, Matrix4x4> draw)
    {
        if (work.StartsSpare)
            Fit(ref spare, work.SpareSize);
        else if (!work.Still.Equals(default) && spare.Size != complete.Size)
            Fit(ref coming, spare.Size);
        if (work.StartsSpare || !work.Still.Equals(default))
        {
            Aim(spare);
            if (work.StartsSpare)
                ClearDepth();
            draw(work.Still, work.SpareView);
        }
        if (work.FinishesSpare)
        {
            (spare, still) = (still, spare);
            if (complete.Size != still.Size)
            {
                Fit(ref coming, still.Size);
                (complete, coming) = (coming, complete);
                Delete(ref coming);
            }
            CopyStill(0, 0, still.Size, still.Size);
            lastArea = default;
        }
        DrawMoving(work, draw);
    }

    internal void Delete()
    {
        foreach (ref var map in (Span<Map>)[spare, still, complete, coming])
            Delete(ref map);
        gl.DeleteFramebuffer(framebuffer);
    }

    /// <summary>
    /// Texels around the boxes of moving objects that are restored as well. People who fall reach out of their boxes, and would leave
    /// shadows behind.
    /// </summary>
    const int Margin = 16;

    void DrawMoving(ShadowWork work, Action<Range, Matrix4x4> draw)
    {
        if (lastArea.Width > 0)
            CopyStill(lastArea.X, lastArea.Y, lastArea.Width, lastArea.Height);
        lastArea = default;
        if (work.MovingArea.IsEmpty)
            return;
        var size = complete.Size;
        var from = Vector3.Clamp(work.MovingArea.Min * size - new Vector3(Margin), Vector3.Zero, new Vector3(size));
        var to = Vector3.Clamp(work.MovingArea.Max * size + new Vector3(Margin + 1), Vector3.Zero, new Vector3(size));
        lastArea = ((int)from.X, (int)from.Y, (int)to.X - (int)from.X, (int)to.Y - (int)from.Y);
        if (lastArea.Width <= 0 || lastArea.Height <= 0)
        {
            lastArea = default;
            return;
        }
        Aim(complete);
        draw(work.Moving, work.View);
    }

    void CopyStill(int x, int y, int width, int height) => gl.CopyImageSubData(
        still.Handle, CopyImageSubDataTarget.Texture2D, 0, x, y, 0,
        complete.Handle, CopyImageSubDataTarget.Texture2D, 0, x, y, 0, (uint)width, (uint)height, 1);

    void Aim(Map map)
    {
        gl.NamedFramebufferTexture(framebuffer, FramebufferAttachment.DepthAttachment, map.Handle, 0);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)map.Size, (uint)map.Size);
    }

    void ClearDepth()
    {
        gl.ClearDepth(1);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.ClearDepth(0);
    }

    void Fit(ref Map fitted, int size)
    {
        if (fitted.Size == size)
            return;
        Delete(ref fitted);
        var map = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(map, 1, SizedInternalFormat.DepthComponent16, (uint)size, (uint)size);
        gl.TextureParameter(map, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TextureParameter(map, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TextureParameter(map, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(map, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(map, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TextureParameter(map, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        fitted = new Map(map, size);
    }

    /// <summary>Deletes a map. OpenGL may reuse its handle, so no texture counts as bound afterwards.</summary>
    void Delete(ref Map map)
    {
        gl.DeleteTexture(map.Handle);
        textures.Forget();
        map = default;
    }
}
