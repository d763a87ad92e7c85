/*
 * Creates a colour texture, and a depth texture on request, and attaches them to a framebuffer, so
 * that later passes can sample what was drawn. Size and format are fixed at creation; another size
 * needs a new object. The owner must call Delete, because garbage collection doesn't free OpenGL
 * objects.
 */
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>A framebuffer for the drawer's own intermediate pictures.</summary>
sealed class GlFramebuffer
{
    readonly GL gl;

    internal GlFramebuffer(GL gl, int width, int height, bool hasDepth, SizedInternalFormat format = SizedInternalFormat.Rgba8)
    {
        this.gl = gl;
        Width = width;
        Height = height;
        Color = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(Color, 1, format, (uint)width, (uint)height);
        gl.TextureParameter(Color, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        // Samples beyond the border repeat the edge pixel. With the default wrapping, a filter
        // near one edge would pick up colours from the opposite one.
        gl.TextureParameter(Color, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(Color, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        Handle = gl.CreateFramebuffer();
        gl.NamedFramebufferTexture(Handle, FramebufferAttachment.ColorAttachment0, Color, 0);
        // Depth stays 0 here, which is how Delete knows that there is no second texture.
        if (!hasDepth)
            return;
        Depth = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(Depth, 1, SizedInternalFormat.DepthComponent32f, (uint)width, (uint)height);
        gl.TextureParameter(Depth, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Nearest);
        gl.TextureParameter(Depth, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(Depth, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        gl.NamedFramebufferTexture(Handle, FramebufferAttachment.DepthAttachment, Depth, 0);
    }

    internal int Width { get; }

    internal int Height { get; }

    internal uint Handle { get; }

    internal uint Color { get; }

    /// <summary>The depth texture, or 0 if there is none.</summary>
    internal uint Depth { get; }

    internal void Delete()
    {
        gl.DeleteFramebuffer(Handle);
        gl.DeleteTexture(Color);
        if (Depth != 0)
            gl.DeleteTexture(Depth);
    }
}
