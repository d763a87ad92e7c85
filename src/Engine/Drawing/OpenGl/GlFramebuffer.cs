using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// A picture that the drawer itself draws into.
sealed class GlFramebuffer
{
    readonly GL gl;
    readonly uint depth;

    internal GlFramebuffer(GL gl, int width, int height, bool hasDepth, SizedInternalFormat format = SizedInternalFormat.Rgba8)
    {
        this.gl = gl;
        (Width, Height) = (width, height);
        Color = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(Color, 1, format, (uint)width, (uint)height);
        gl.TextureParameter(Color, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        gl.TextureParameter(Color, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TextureParameter(Color, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        Handle = gl.CreateFramebuffer();
        gl.NamedFramebufferTexture(Handle, FramebufferAttachment.ColorAttachment0, Color, 0);
        if (!hasDepth)
            return;
        depth = gl.CreateRenderbuffer();
        gl.NamedRenderbufferStorage(depth, InternalFormat.DepthComponent32f, (uint)width, (uint)height);
        gl.NamedFramebufferRenderbuffer(Handle, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, depth);
    }

    internal int Width { get; }

    internal int Height { get; }

    internal uint Handle { get; }

    internal uint Color { get; }

    internal void Delete()
    {
        gl.DeleteFramebuffer(Handle);
        gl.DeleteTexture(Color);
        if (depth != 0)
            gl.DeleteRenderbuffer(depth);
    }
}
