/*
 * Draws one view of the packet into its own target or, without one, into the shared scene picture.
 * DrawView binds the view's slice of the constants that Upload wrote, then draws from
 * back-independent to back-dependent: solid objects, sky, and last what is seen through. The
 * view's extra passes run at two points between these, through DrawPasses. Draw must have prepared
 * the targets, shadows, lamps and ripples before, because BindLight only binds what exists by
 * then.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    static readonly Material skyMaterial = new("Sky");

    void DrawView(int index, int constants)
    {
        ref readonly var view = ref CollectionsMarshal.AsSpan(packet.Views)[index];
        gl.BindBufferRange(BufferTargetARB.UniformBuffer, 0, stream.Handle, constants, (nuint)viewSize);
        if (view.Target is { } target)
        {
            // The engine's textures begin with their top row, OpenGL's pictures with the bottom one. So this picture is drawn upside down.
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
        // With ClearFlags.Sky only the depth is cleared here, because the sky pass below supplies
        // the colour.
        if (view.Clear == ClearFlags.Color)
            gl.ClearColor(view.Background.X, view.Background.Y, view.Background.Z, view.Background.W);
        if (view.Clear != ClearFlags.Nothing)
            gl.Clear(view.Clear == ClearFlags.Color ? ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit
                : ClearBufferMask.DepthBufferBit);

        BindLight();
        Draw(view.Solid);
        DrawPasses(view, FramePoint.AfterSolid);
        if (view.Clear == ClearFlags.Sky)
        {
            SetBlend(Blend.None);
            DrawEverywhere(programs.For(skyMaterial));
        }
        Draw(view.SeenThrough);
        DrawPasses(view, FramePoint.AfterScene);
        SetBlend(Blend.None);
        SetTwoSided(false);
        SetShowsBacks(false);
    }

    /// <summary>Binds the textures that all shaders of the scene share.</summary>
    void BindLight()
    {
        // The optional maps may be null, and their units then keep what they had. The map from
        // above has a fallback of one pixel instead.
        if (shadowMap != null)
            textures.Bind(ShadowUnit, shadowMap.Complete);
        if (crispMap != null)
            textures.Bind(CrispUnit, crispMap.Complete);
        if (lampMap != null)
            textures.Bind(LampShadowUnit, lampMap.Complete);
        if (probes != 0)
            textures.Bind(ProbeUnit, probes);
        if (ripples != null)
            textures.Bind(RippleUnit, ripples.Color);
        textures.Bind(MapUnit, packet.FromAbove ?? openSky);
        textures.Bind(LampUnit, lamps.Color);
    }

    void DrawPasses(in View view, FramePoint point)
    {
        // The view stores a range into the packet's shared list. DrawView walks it once for each
        // point, so passes of the same point run in list order.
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
            // A shader must not read the picture it is drawing to, so it gets a copy. The copy is
            // taken anew for each such pass and thus contains the results of earlier ones.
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
        // Both pictures come from Fit with the same size and default format, as this copy neither
        // scales nor converts.
        Fit(ref sceneCopy, scene!.Width, scene.Height, hasDepth: false);
        gl.CopyImageSubData(scene.Color, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
            sceneCopy!.Color, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0, (uint)scene.Width, (uint)scene.Height, 1);
        return sceneCopy.Color;
    }
}
