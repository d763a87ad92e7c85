using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    static readonly Material smoothMaterial = new("Finish", "SMOOTH");
    static readonly Material copyMaterial = new("Finish");
    static readonly Material interfaceMaterial = new("Interface");

    /// The 3D picture in the size of the screen, and the interface over it.
    void DrawToScreen()
    {
        gl.ClipControl(ClipControlOrigin.LowerLeft, ClipControlDepth.ZeroToOne);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, screen?.Handle ?? 0);
        gl.Viewport(0, 0, (uint)ScreenSize.X, (uint)ScreenSize.Y);
        gl.Disable(EnableCap.DepthTest);
        textures.Bind(0, scene!.Color);
        DrawEverywhere(programs.For(packet.Quality.SmoothEdges ? smoothMaterial : copyMaterial));
        DrawInterface();
    }

    void DrawInterface()
    {
        if (packet.Interface.Count == 0)
            return;
        gl.UseProgram(programs.For(interfaceMaterial).Handle);
        gl.BindVertexArray(nothing);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        foreach (ref readonly var quad in CollectionsMarshal.AsSpan(packet.Interface))
        {
            var place = quad.Place;
            textures.Bind(0, quad.Texture);
            gl.Uniform4(0, quad.Source.X, quad.Source.Y, quad.Source.Z, quad.Source.W);
            gl.Uniform4(1, place.M11, place.M12, place.M21, place.M22);
            gl.Uniform4(2, place.M31, place.M32, 1 / ScreenSize.X, 1 / ScreenSize.Y);
            gl.Uniform1(3, quad.Opacity);
            Clip(quad.Clip);
            gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
            draws++;
            triangles += 2;
        }
        Clip(default);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
    }

    void Clip(Vector4 area)
    {
        if (area == default)
        {
            gl.Disable(EnableCap.ScissorTest);
            return;
        }
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor((int)area.X, (int)(ScreenSize.Y - area.W), (uint)MathF.Max(area.Z - area.X, 0), (uint)MathF.Max(area.W - area.Y, 0));
    }
}
