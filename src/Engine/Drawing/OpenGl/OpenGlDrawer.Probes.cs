using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// Smaller sizes are for what mirrors less sharply.
    const int ProbeLevels = 5;

    uint probes;

    void PrepareProbes()
    {
        if (packet.Quality.Probes == (probes != 0))
            return;
        textures.Forget();
        if (probes != 0)
        {
            gl.DeleteTexture(probes);
            probes = 0;
            return;
        }
        probes = gl.CreateTexture(TextureTarget.TextureCubeMapArray);
        gl.TextureStorage3D(probes, ProbeLevels, SizedInternalFormat.Rgba8, ReflectionProbes.Size, ReflectionProbes.Size,
            ReflectionProbes.Count * ReflectionProbes.Sides);
        gl.TextureParameter(probes, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        gl.Enable(EnableCap.TextureCubeMapSeamless);
    }

    /// After the side was drawn.
    void KeepProbeSide(RenderTarget drawn)
    {
        gl.CopyImageSubData(textures.Get(drawn.Texture).Handle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
            probes, CopyImageSubDataTarget.TextureCubeMapArray, 0, 0, 0, packet.ProbeSide, ReflectionProbes.Size, ReflectionProbes.Size, 1);
        if (packet.ProbeSide % ReflectionProbes.Sides == ReflectionProbes.Sides - 1)
            gl.GenerateTextureMipmap(probes);
    }
}
