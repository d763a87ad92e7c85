using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// The sun's depth maps: a spare one that is being drawn, the finished one of what stands still, and a copy of it with
/// what moves.
sealed class GlShadowMap
{
    readonly GL gl;
    readonly int size;
    readonly uint framebuffer;
    uint spare, still;
    (int X, int Y, int Width, int Height) lastArea;

    internal GlShadowMap(GL gl, int size)
    {
        this.gl = gl;
        this.size = size;
        Complete = Make();
        framebuffer = gl.CreateFramebuffer();
        gl.NamedFramebufferDrawBuffer(framebuffer, ColorBuffer.None);
    }

    internal int Size => size;

    /// What shaders read.
    internal uint Complete { get; }

    /// Making all maps at once would take as long as several frames: until a scene is drawn, one comes with each.
    internal void MakeNext()
    {
        if (still == 0)
            still = Make();
        else if (spare == 0)
            spare = Make();
    }

    /// Empties the map that shaders read, to be drawn into.
    internal void Begin()
    {
        Aim(Complete);
        ClearDepth();
    }

    internal void Draw(ShadowWork work, Action<Range, Matrix4x4> draw)
    {
        while (spare == 0)
            MakeNext();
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
            CopyStill(0, 0, size, size);
            lastArea = default;
        }
        DrawMoving(work, draw);
    }

    internal void Delete()
    {
        gl.DeleteTexture(spare);
        gl.DeleteTexture(still);
        gl.DeleteTexture(Complete);
        gl.DeleteFramebuffer(framebuffer);
    }

    void DrawMoving(ShadowWork work, Action<Range, Matrix4x4> draw)
    {
        if (lastArea.Width > 0)
            CopyStill(lastArea.X, lastArea.Y, lastArea.Width, lastArea.Height);
        lastArea = default;
        if (work.MovingArea.IsEmpty)
            return;
        var from = Vector3.Clamp(work.MovingArea.Min * size - Vector3.One, Vector3.Zero, new Vector3(size));
        var to = Vector3.Clamp(work.MovingArea.Max * size + new Vector3(2), Vector3.Zero, new Vector3(size));
        lastArea = ((int)from.X, (int)from.Y, (int)to.X - (int)from.X, (int)to.Y - (int)from.Y);
        if (lastArea.Width <= 0 || lastArea.Height <= 0)
        {
            lastArea = default;
            return;
        }
        Aim(Complete);
        draw(work.Moving, work.View);
    }

    void CopyStill(int x, int y, int width, int height) => gl.CopyImageSubData(
        still, CopyImageSubDataTarget.Texture2D, 0, x, y, 0,
        Complete, CopyImageSubDataTarget.Texture2D, 0, x, y, 0, (uint)width, (uint)height, 1);

    void Aim(uint map)
    {
        gl.NamedFramebufferTexture(framebuffer, FramebufferAttachment.DepthAttachment, map, 0);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)size, (uint)size);
    }

    void ClearDepth()
    {
        gl.ClearDepth(1);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.ClearDepth(0);
    }

    uint Make()
    {
        var map = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(map, 1, SizedInternalFormat.DepthComponent24, (uint)size, (uint)size);
        gl.TextureParameter(map, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TextureParameter(map, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TextureParameter(map, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(map, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(map, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        gl.TextureParameter(map, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        return map;
    }
}
