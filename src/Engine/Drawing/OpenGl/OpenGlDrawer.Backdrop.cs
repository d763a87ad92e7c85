using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// <summary>Standard deviation of the blur in Blur.glsl. The unit is the distance between two samples.</summary>
    const float BlurSpread = 2.5f;

    static readonly Material blurMaterial = new("Blur");

    readonly GlFramebuffer?[] smaller = new GlFramebuffer?[6];
    GlFramebuffer? blurredAcross;

    /// <summary>
    /// Blurs the 3D picture into a target. The picture is halved first, so that few pixels remain. Each direction is blurred at the
    /// target's size, because stretching the small picture would show its pixels.
    /// </summary>
    void DrawBackdrop(RenderTarget target)
    {
        var from = scene!;
        var radius = packet.BackdropBlur * from.Height;
        for (var i = 0; i < smaller.Length && radius > BlurSpread; i++, radius /= 2)
        {
            Fit(ref smaller[i], Math.Max(from.Width / 2, 1), Math.Max(from.Height / 2, 1), hasDepth: false);
            var to = smaller[i]!;
            Shrink(from, to);
            from = to;
        }
        Fit(ref blurredAcross, target.Width, from.Height, hasDepth: false);
        gl.Disable(EnableCap.DepthTest);
        Blur(from, blurredAcross!.Handle, target.Width, from.Height, new Vector2(radius / BlurSpread / from.Width, 0), blurMaterial);
        // The engine's textures begin with their top row, OpenGL's pictures with the bottom one. So this picture is drawn upside down.
        gl.ClipControl(ClipControlOrigin.UpperLeft, ClipControlDepth.ZeroToOne);
        Blur(blurredAcross, textures.Get(target.Texture).Framebuffer, target.Width, target.Height,
            new Vector2(0, radius / BlurSpread / from.Height), blurMaterial);
    }

    void Blur(GlFramebuffer from, uint to, int width, int height, Vector2 step, Material with)
    {
        var program = programs.For(with);
        gl.ProgramUniform2(program.Handle, 0, step.X, step.Y);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, to);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        textures.Bind(0, from.Color);
        DrawEverywhere(program);
    }
}
