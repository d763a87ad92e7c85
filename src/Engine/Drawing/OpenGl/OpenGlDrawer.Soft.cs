/*
 * Shrinks the finished scene to a quarter of its width and height and blurs that small picture,
 * which costs far less than blurring at full size. DrawToScreen calls Soften first and then
 * DrawSoft, which hands the results to the finishing shader. Both blurs share across as the
 * picture between their two passes, so they must run one after the other.
 */
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>Makes the blurred pictures for the glow and for the blur of distant objects.</summary>
public sealed partial class OpenGlDrawer
{
    /// <summary>Radius of the glow, as a share of the picture's height.</summary>
    const float GlowRadius = 0.034f;

    /// <summary>Radius of the distance blur, as a share of the picture's height.</summary>
    const float BlurRadius = 0.007f;

    static readonly Material brightMaterial = new("Blur", "BRIGHT");

    GlFramebuffer? half, quarter, across, glowing, blurred;

    void Soften()
    {
        var look = packet.Look;
        gl.Disable(EnableCap.DepthTest);
        Fit(ref half, Math.Max(scene!.Width / 2, 1), Math.Max(scene.Height / 2, 1), hasDepth: false);
        Fit(ref quarter, Math.Max(half!.Width / 2, 1), Math.Max(half.Height / 2, 1), hasDepth: false);
        Fit(ref across, quarter!.Width, quarter.Height, hasDepth: false);
        // A scene of 1920 x 1080 becomes 960 x 540 and then 480 x 270. Going by halves lets the
        // linear filter take in all pixels; one jump to a quarter would skip some.
        Shrink(scene, half);
        Shrink(half, quarter);
        if (look.Blur > 0)
            Blur(quarter, ref blurred, blurMaterial, BlurRadius);
        if (look.Glow > 0)
            Blur(quarter, ref glowing, brightMaterial, GlowRadius);
    }

    /// <summary>Deletes the blurred pictures when the quality preset has no glow.</summary>
    void FreeSoftTargets()
    {
        // Soften makes half before the others, so without it none of them exists.
        if (half == null)
            return;
        foreach (var picture in (ReadOnlySpan<GlFramebuffer?>)[half, quarter, across, glowing, blurred])
            picture?.Delete();
        half = quarter = across = glowing = blurred = null;
        textures.Forget();
    }

    void Shrink(GlFramebuffer from, GlFramebuffer to) =>
        gl.BlitNamedFramebuffer(from.Handle, to.Handle, 0, 0, from.Width, from.Height, 0, 0,
        to.Width, to.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);

    void Blur(GlFramebuffer from, ref GlFramebuffer? to, Material first, float radius)
    {
        Fit(ref to, from.Width, from.Height, hasDepth: false);
        var step = radius / BlurSpread;
        // Steps are shares of the height. At 480 x 270 the horizontal one is multiplied by 270 /
        // 480 = 0.5625, so that the blur is equally wide in both directions. Only this pass uses
        // the given material.
        Blur(from, across!.Handle, from.Width, from.Height, new Vector2(step * from.Height / from.Width, 0), first);
        Blur(across, to!.Handle, from.Width, from.Height, new Vector2(0, step), blurMaterial);
    }

    void DrawSoft(GlProgram with)
    {
        var look = packet.Look;
        // A blur that was never needed has no picture, so the quarter picture fills its unit. An
        // older picture may also remain there, while the strength sent below is 0.
        textures.Bind(1, glowing?.Color ?? quarter!.Color);
        textures.Bind(2, blurred?.Color ?? quarter!.Color);
        textures.Bind(3, scene!.Depth);
        gl.ProgramUniform1(with.Handle, 4, look.Glow);
        gl.ProgramUniform4(with.Handle, 5, look.Blur, look.BlurFrom, look.BlurTo, 0);
        gl.ProgramUniform2(with.Handle, 6, packet.Depths.X, packet.Depths.Y);
        DrawWithLook(with);
    }
}
