/*
 * Finishes the frame: brings the scene picture to the screen's size, applies the look and lays the
 * interface on top. DrawToScreen runs after all views and chooses one of six variants of the
 * Finish shader, from three kinds of look with or without smooth edges. Interface parts with a
 * target of their own are drawn by DrawInterfaceTargets before the views, so that views can show
 * them. Both paths end in DrawInterface, which picks the runs of one target, where null means the
 * screen.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    static readonly Material smoothMaterial = new("Finish", "SMOOTH");
    static readonly Material copyMaterial = new("Finish");
    static readonly Material smoothLookMaterial = new("Finish", "SMOOTH", "LOOK");
    static readonly Material lookMaterial = new("Finish", "LOOK");
    static readonly Material smoothSoftMaterial = new("Finish", "SMOOTH", "LOOK", "SOFT");
    static readonly Material softMaterial = new("Finish", "LOOK", "SOFT");
    static readonly Material interfaceMaterial = new("Interface");

    /// <summary>Draws the 3D picture at the screen's size, and the interface over it.</summary>
    void DrawToScreen()
    {
        if (packet.Backdrop is { } backdrop)
            DrawBackdrop(backdrop);
        // Without a view there is no new scene to blur. If only the look stops being soft, the
        // blurred pictures are kept for later; they are freed when the quality has no glow.
        var isSoft = packet.Quality.Glow && packet.Look.IsSoft && packet.Views.Count > 0;
        gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
        if (isSoft)
            Soften();
        else if (!packet.Quality.Glow)
            FreeSoftTargets();
        // Bound after Soften, which draws into other framebuffers. Handle 0 is the window; screen
        // exists only when drawing off-screen.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, screen?.Handle ?? 0);
        gl.Viewport(0, 0, (uint)ScreenSize.X, (uint)ScreenSize.Y);
        gl.Disable(EnableCap.DepthTest);
        textures.Bind(0, scene!.Color);
        if (isSoft)
            DrawSoft(programs.For(packet.Quality.SmoothEdges ? smoothSoftMaterial : softMaterial));
        else if (packet.Look.IsNeutral)
            DrawEverywhere(programs.For(packet.Quality.SmoothEdges ? smoothMaterial : copyMaterial));
        else
            DrawWithLook(programs.For(packet.Quality.SmoothEdges ? smoothLookMaterial : lookMaterial));
        DrawInterface(null);
    }

    void DrawWithLook(GlProgram with)
    {
        Span<Vector4> rows = stackalloc Vector4[3];
        packet.Look.Mix(rows);
        // Locations 0 to 3 belong to every variant with a look; DrawSoft continues at 4.
        for (var i = 0; i < 3; i++)
            gl.ProgramUniform4(with.Handle, i, rows[i].X, rows[i].Y, rows[i].Z, 0);
        gl.ProgramUniform2(with.Handle, 3, packet.Look.Vignette, packet.Look.Bend);
        DrawEverywhere(with);
    }

    /// <summary>Draws the parts of the interface that have a target of their own. Unchanged targets are skipped.</summary>
    void DrawInterfaceTargets()
    {
        RenderTarget? last = null;
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(packet.InterfaceRuns))
        {
            // Compares only with the run before, which suffices when runs of a target are
            // adjacent, because DrawInterface draws all runs of that target at once.
            if (run.Target == null || run.Target == last)
                continue;
            last = run.Target;
            var picture = textures.Get(last.Texture);
            // Version 0 means that the target is always redrawn. Otherwise a picture that holds
            // version 7 is skipped while its first run says 7, and is drawn again at 8.
            if (run.Version != 0 && run.Version == picture.Version && !ShowsCamera(last))
                continue;
            picture.Version = run.Version;
            // The engine's textures begin with their top row, OpenGL's pictures with the bottom one. So this picture is drawn upside down.
            gl.ClipControl(ClipControlOrigin.UpperLeft, ClipControlDepth.ZeroToOne);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, picture.Framebuffer);
            gl.Viewport(0, 0, (uint)last.Width, (uint)last.Height);
            gl.ClearColor(0, 0, 0, 0);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            gl.Disable(EnableCap.DepthTest);
            DrawInterface(last);
            gl.Enable(EnableCap.DepthTest);
        }
    }

    /// <summary>Returns whether a target shows a camera's picture, which may change in each frame.</summary>
    bool ShowsCamera(RenderTarget target)
    {
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(packet.InterfaceRuns))
            if (run.Target == target && run.Texture.IsTarget)
                return true;
        return false;
    }

    void DrawInterface(RenderTarget? target)
    {
        if (packet.InterfaceRuns.Count == 0)
            return;
        gl.UseProgram(programs.For(interfaceMaterial).Handle);
        gl.BindVertexArray(nothing);
        gl.Uniform2(0, target == null ? ScreenSize : new Vector2(target.Width, target.Height));
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        // Colours must already be multiplied by their alpha. Half-transparent white is (0.5, 0.5,
        // 0.5, 0.5) and gives 0.5 + 0.5 = 1 over white.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        // The four clip distances are on only for this shader, as clipping is undefined for
        // shaders that don't write them.
        for (var i = 0; i < 4; i++)
            gl.Enable(EnableCap.ClipDistance0 + i);
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(packet.InterfaceRuns))
        {
            if (run.Target != target)
                continue;
            textures.Bind(0, run.Texture);
            // The instance number in a shader starts at 0 in each call, so the run's first piece
            // is passed separately.
            gl.Uniform1(1, run.First);
            gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)run.Count);
            draws++;
            triangles += 2 * run.Count;
        }
        for (var i = 0; i < 4; i++)
            gl.Disable(EnableCap.ClipDistance0 + i);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
    }
}
