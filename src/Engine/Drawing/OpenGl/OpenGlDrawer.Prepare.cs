using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    readonly RenderTarget trial = new(3, 3);

    /// <summary>
    /// Compiles the shaders of prepared materials. Many drivers compile only at the first draw, so a mesh is drawn without any visible
    /// pixel. Some compile again for other kinds of textures, so the scene's textures are bound.
    /// </summary>
    void PrepareShaders()
    {
        if (packet.Prepared.Count == 0)
            return;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, scene!.Handle);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(0, 0, 0, 0);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Gequal);
        gl.BindVertexArray(layout);
        mesh = null;
        BindLight();
        var blurs = false;
        foreach (var material in packet.Prepared)
        {
            if (material.ToString() == blurMaterial.ToString())
            {
                blurs = true;
                continue;
            }
            if (programs.Prepare(material) is not { } with)
                continue;
            SetBlend(material.Blend);
            with.Apply(packet, default, default, textures);
            gl.UseProgram(with.Handle);
            Draw(new DrawCall { Mesh = Mesh.Square, InstanceCount = 1 });
        }
        SetBlend(Blend.None);
        gl.Disable(EnableCap.ScissorTest);
        if (blurs)
            DrawBackdrop(trial);
    }
}
