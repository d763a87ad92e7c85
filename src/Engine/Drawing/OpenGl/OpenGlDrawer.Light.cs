/*
 * Draws the depth maps for shadows and the picture that sums up the light of lamps.
 * PrepareShadowMap has to create the sun's map first, since DrawShadows does nothing without it.
 * DrawShadows sets the depth and culling state that the sun's map and the tiled maps share, and
 * restores the culling afterwards. DrawLamps works separately and adds up its lamps in a
 * framebuffer of its own.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// <summary>
    /// Each map has room for two by two tiles. They are created when first needed and deleted when
    /// the quality setting turns crisp shadows off.
    /// </summary>
    GlShadowMap? crispMap, lampMap;

    const int LampPictureSize = 512;

    static readonly Material shadowMaterial = new("Shadow");
    static readonly Material lampMaterial = new("Lamps");

    /// <summary>Allocates the shadow maps. The first frame without a scene skips them, so that it appears sooner.</summary>
    void PrepareShadowMap()
    {
        var size = packet.Quality.ShadowMapSize;
        if (size == 0 || !hasDrawn && packet.Views.Count == 0)
            return;
        // The size matters only for the first map. Later changes of size reach GlShadowMap.Draw
        // through the packet's ShadowWork.
        if (shadowMap == null)
            shadowMap = new GlShadowMap(gl, textures, size);
        else
            shadowMap.MakeNext();
    }

    void DrawShadows()
    {
        if (shadowMap == null || packet.Quality.ShadowMapSize == 0 || packet.Views.Count == 0)
            return;
        gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
        // Casters in front of the near plane are flattened onto it instead of being cut away, so
        // they still cast shadows.
        gl.Enable(EnableCap.DepthClamp);
        gl.DepthFunc(DepthFunction.Lequal);
        // Clearing depth obeys this mask too, and a blended material may have left it off.
        gl.DepthMask(true);
        // Back faces cast the shadows, so that surfaces don't shade themselves.
        gl.CullFace(TriangleFace.Front);
        shadowMap.Draw(packet.Shadow, drawCasters);
        DrawCrispShadows();
        gl.CullFace(TriangleFace.Back);
        gl.Disable(EnableCap.DepthClamp);
    }

    void DrawCrispShadows()
    {
        if (packet.Quality.CrispShadows == 0)
        {
            crispMap?.Delete();
            lampMap?.Delete();
            crispMap = lampMap = null;
            return;
        }
        if (crispMap == null)
            crispMap = new GlShadowMap(gl, textures, CrispTile.Size * 2);
        crispMap.Begin();
        for (var i = 0; i < packet.Crisp.Count; i++)
            DrawTile(i, packet.Crisp[i].Casters, packet.Crisp[i].View);
        // Clearing obeys the scissor test, so a test left on would limit lampMap.Begin to the last
        // tile.
        gl.Disable(EnableCap.ScissorTest);
        if (packet.LampTiles.Count == 0)
            return;
        lampMap ??= new GlShadowMap(gl, textures, CrispTile.Size * 2);
        lampMap.Begin();
        for (var i = 0; i < packet.LampTiles.Count; i++)
            DrawTile(i, packet.LampTiles[i].Casters, packet.LampTiles[i].View);
        gl.Disable(EnableCap.ScissorTest);
    }

    void DrawTile(int number, Range casters, in Matrix4x4 toTile)
    {
        // Tiles fill rows of two: number 3 has column 3 % 2 = 1 and row 3 / 2 = 1, so it starts at
        // (Size, Size).
        gl.Viewport(number % 2 * CrispTile.Size, number / 2 * CrispTile.Size, CrispTile.Size, CrispTile.Size);
        gl.Scissor(number % 2 * CrispTile.Size, number / 2 * CrispTile.Size, CrispTile.Size, CrispTile.Size);
        gl.Enable(EnableCap.ScissorTest);
        DrawCasters(casters, toTile);
    }

    /// <summary>
    /// Draws a range of calls into the current depth map. Each call must have a mesh, so quads
    /// can't be casters.
    /// </summary>
    void DrawCasters(Range range, Matrix4x4 toMap)
    {
        gl.BindVertexArray(layout);
        program = null;
        mesh = null;
        isTwoSided = false;
        var (first, count) = range.GetOffsetAndLength(packet.Draws.Count);
        foreach (ref readonly var call in CollectionsMarshal.AsSpan(packet.Draws).Slice(first, count))
        {
            var wanted = programs.For(shadowMaterial, call.Mesh!.Data.Weights.Length > 0);
            if (wanted != program)
            {
                program = wanted;
                gl.UseProgram(program.Handle);
                // Set only when the program changes. Because program is null at the start, each
                // range still gets its own matrix.
                gl.UniformMatrix4(0, 1, false, in toMap.M11);
            }
            Draw(call);
        }
    }

    void DrawLamps()
    {
        // GlPrograms.Begin turns on the trait Lamps by the same condition, so both must change
        // together. With tiles but no lamps, the picture is cleared and stays black.
        if (packet.Lamps.Count + packet.LampTiles.Count == 0)
            return;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, lamps.Handle);
        gl.Viewport(0, 0, LampPictureSize, LampPictureSize);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        // Light is added, so lamps that overlap become brighter together.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        gl.UseProgram(programs.For(lampMaterial).Handle);
        gl.BindVertexArray(nothing);
        var area = packet.LampArea;
        gl.Uniform4(0, area.X, area.Y, area.Z, area.W);
        gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)packet.Lamps.Count);
        // SetBlend was bypassed, so blending is turned off by hand. The factors can stay, because
        // SetBlend sets them whenever it enables blending.
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
        gl.Enable(EnableCap.DepthTest);
        draws++;
        triangles += packet.Lamps.Count * 2;
    }
}
