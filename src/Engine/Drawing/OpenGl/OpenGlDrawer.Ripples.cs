/*
 * Simulates moving water as a height map on the graphics card, with one full-picture pass per time
 * step. Two pictures of equal size take turns: a step reads the newer one and overwrites the older
 * one. Draw calls DrawRipples before the views, so that BindLight finds the latest heights in
 * ripples. Both pictures exist together or not at all, and they are deleted as soon as the water
 * stops.
 */
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    static readonly Material rippleMaterial = new("Ripple");

    GlFramebuffer? ripples, ripplesBefore;

    void DrawRipples()
    {
        var work = packet.Ripples;
        if (!work.IsRunning)
        {
            ripples?.Delete();
            ripplesBefore?.Delete();
            if (ripples != null)
                textures.Forget();
            ripples = ripplesBefore = null;
            return;
        }
        if (ripples == null)
        {
            textures.Forget();
            ripples = Make();
            ripplesBefore = Make();
        }
        var with = programs.For(rippleMaterial);
        gl.Disable(EnableCap.DepthTest);
        gl.Viewport(0, 0, ShallowWater.HeightMapSize, ShallowWater.HeightMapSize);
        gl.ProgramUniform1(with.Handle, 1, work.Stirred.Count);
        // Locations 2 to 9 leave room for eight stirred places; a ninth would land on the obstacle
        // count at 10.
        for (var i = 0; i < work.Stirred.Count; i++)
            gl.ProgramUniform4(with.Handle, 2 + i, work.Stirred[i].X, work.Stirred[i].Y, work.Stirred[i].Z, work.Stirred[i].W);
        gl.ProgramUniform1(with.Handle, 10, work.Obstacles.Count);
        for (var i = 0; i < work.Obstacles.Count; i++)
        {
            var (box, along) = work.Obstacles[i];
            gl.ProgramUniform4(with.Handle, 11 + i, box.X, box.Y, box.Z, box.W);
            gl.ProgramUniform2(with.Handle, 11 + ShallowWater.MostObstacles + i, along.X, along.Y);
        }
        // At least one step is calculated, because the area may have moved.
        for (var step = 0; step < Math.Max(work.Steps, 1); step++)
        {
            (ripples, ripplesBefore) = (ripplesBefore!, ripples!);
            // Only the first pass gets the shift. With 3 steps the other two get zero, or the map
            // would move three times.
            var shift = step == 0 ? work.Shift : default;
            gl.ProgramUniform2(with.Handle, 0, shift.X, shift.Y);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, ripples.Handle);
            textures.Bind(0, ripplesBefore.Color);
            DrawEverywhere(with);
        }
        gl.Enable(EnableCap.DepthTest);

        GlFramebuffer Make()
        {
            var made = new GlFramebuffer(gl, ShallowWater.HeightMapSize, ShallowWater.HeightMapSize, hasDepth: false,
                SizedInternalFormat.RG32f);
            // New storage has undefined contents, and the first step reads one of these pictures.
            gl.ClearNamedFramebuffer(made.Handle, GLEnum.Color, 0, stackalloc float[4]);
            return made;
        }
    }
}
