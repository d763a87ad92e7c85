/*
 * Keeps the cube maps for reflections up to date, one quarter of a side at a time.
 * KeepProbeQuarter collects the quarters in probeSide, and the last one marks the side as
 * complete. The next PrepareProbes then makes the smaller levels and copies them all into the cube
 * map array, so shaders don't see a side that is half new.
 */
using Silk.NET.OpenGL;

namespace Engine.Drawing;

public sealed partial class OpenGlDrawer
{
    /// <summary>Mipmap levels of the reflections. Blurred reflections use the smaller ones.</summary>
    const int ProbeLevels = 5;

    /// <summary>The side of a cube map that is being drawn, with one framebuffer for each mipmap level.</summary>
    readonly GlFramebuffer?[] probeSide = new GlFramebuffer?[ProbeLevels];

    /// <summary>
    /// The cube map array, or 0 while the quality setting turns probes off.
    /// </summary>
    uint probes;
    /// <summary>
    /// The side that waits to be copied into the cube maps, or -1 if none does.
    /// </summary>
    int completeSide = -1;

    void PrepareProbes()
    {
        if (packet.Quality.Probes != (probes != 0))
        {
            textures.Forget();
            if (probes == 0)
                MakeProbes();
            else
                DeleteProbes();
        }
        // The probes may just have been deleted, and then the waiting side is dropped.
        if (completeSide >= 0 && probes != 0)
            KeepProbeSide(completeSide);
        completeSide = -1;
    }

    void MakeProbes()
    {
        const int size = ReflectionProbes.Size;
        probes = gl.CreateTexture(TextureTarget.TextureCubeMapArray);
        // The depth of a cube map array counts sides, not cubes.
        gl.TextureStorage3D(probes, ProbeLevels, SizedInternalFormat.Rgba8, size, size, ReflectionProbes.Count * ReflectionProbes.Sides);
        gl.TextureParameter(probes, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        gl.Enable(EnableCap.TextureCubeMapSeamless);
        for (var level = 0; level < ProbeLevels; level++)
            probeSide[level] = new GlFramebuffer(gl, size >> level, size >> level, hasDepth: false);
    }

    void DeleteProbes()
    {
        gl.DeleteTexture(probes);
        probes = 0;
        foreach (var level in probeSide)
            level?.Delete();
        Array.Clear(probeSide);
    }

    /// <summary>Copies a finished quarter into the side of the cube map that is being drawn.</summary>
    void KeepProbeQuarter(RenderTarget drawn)
    {
        const int half = ReflectionProbes.Size / 2;
        // If a side has 4 quarters, ProbeQuarter 7 is quarter 3 of side 1, and goes to (half,
        // half).
        var (side, quarter) = Math.DivRem(packet.ProbeQuarter, ReflectionProbes.Quarters);
        gl.CopyImageSubData(textures.Get(drawn.Texture).Handle, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
            probeSide[0]!.Color, CopyImageSubDataTarget.Texture2D, 0, quarter % 2 * half, quarter / 2 * half, 0, half, half, 1);
        // The last quarter alone completes a side, so the others must be drawn before it.
        if (quarter == ReflectionProbes.Quarters - 1)
            completeSide = side;
    }

    void KeepProbeSide(int side)
    {
        // Each level is shrunk from the one before, so the order matters.
        for (var level = 0; level < ProbeLevels; level++)
        {
            var picture = probeSide[level]!;
            if (level > 0)
                Shrink(probeSide[level - 1]!, picture);
            gl.CopyImageSubData(picture.Color, CopyImageSubDataTarget.Texture2D, 0, 0, 0, 0,
                probes, CopyImageSubDataTarget.TextureCubeMapArray, level, 0, 0, side, (uint)picture.Width, (uint)picture.Height, 1);
        }
    }
}
