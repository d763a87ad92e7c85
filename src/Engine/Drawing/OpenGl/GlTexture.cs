/*
 * Creates the graphics card's copy of a Texture: fixed-size storage, sampling rules and, for a
 * camera target, a framebuffer to draw into. GlTextures.Get constructs it when a texture is first
 * needed and keeps it in Texture.Copy. The storage starts without pixels, which arrive through
 * GlTextures.Upload or by drawing into the framebuffer.
 */
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The OpenGL texture of a Texture. Camera targets also have a depth buffer and a framebuffer.</summary>
sealed class GlTexture : DeviceCopy
{
    readonly GL gl;
    readonly uint depth;

    internal GlTexture(GL gl, Texture texture)
    {
        this.gl = gl;
        Handle = gl.CreateTexture(TextureTarget.Texture2D);
        gl.TextureStorage2D(Handle, (uint)texture.Levels, SizedInternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height);
        var enlarged = texture.IsSharp ? TextureMagFilter.Nearest : TextureMagFilter.Linear;
        // Mipmaps take precedence over sharpness: a sharp texture with several levels is still
        // blended between texels and levels when it is shown smaller.
        var reduced = texture.Levels > 1 ? TextureMinFilter.LinearMipmapLinear : texture.IsSharp ? TextureMinFilter.Nearest
            : TextureMinFilter.Linear;
        var wrap = texture.Repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge;
        gl.TextureParameter(Handle, TextureParameterName.TextureMagFilter, (int)enlarged);
        gl.TextureParameter(Handle, TextureParameterName.TextureMinFilter, (int)reduced);
        gl.TextureParameter(Handle, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TextureParameter(Handle, TextureParameterName.TextureWrapT, (int)wrap);
        // For textures that aren't targets, depth and Framebuffer stay 0, and Delete recognizes
        // them by that.
        if (!texture.IsTarget)
            return;
        depth = gl.CreateRenderbuffer();
        gl.NamedRenderbufferStorage(depth, InternalFormat.DepthComponent32f, (uint)texture.Width, (uint)texture.Height);
        Framebuffer = gl.CreateFramebuffer();
        gl.NamedFramebufferTexture(Framebuffer, FramebufferAttachment.ColorAttachment0, Handle, 0);
        gl.NamedFramebufferRenderbuffer(Framebuffer, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, depth);
    }

    internal uint Handle { get; }

    internal uint Framebuffer { get; }

    internal override void Delete()
    {
        gl.DeleteTexture(Handle);
        if (Framebuffer == 0)
            return;
        gl.DeleteFramebuffer(Framebuffer);
        gl.DeleteRenderbuffer(depth);
    }
}
