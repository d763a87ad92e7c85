using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// How far the shader's bell spreads, in steps.
    const float BlurSpread = 2.5f;

    static readonly Material blurMaterial = new("Blur");

    readonly GlFramebuffer?[] smaller = new GlFramebuffer?[6];
    GlFramebuffer? blurredAcross;

    /// The 3D picture is halved until few pixels are left to blur. Each direction is blurred into the size of the target,
    /// since merely stretching the small picture would show its grid.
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
        // The first row of a texture is its upper one.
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
