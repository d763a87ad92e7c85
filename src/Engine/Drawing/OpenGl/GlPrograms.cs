using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>
/// Holds all compiled shaders. Recompiles them when a shader file changes, and keeps the old program if the new one fails.
/// </summary>
sealed class GlPrograms(GL gl)
{
    /// <summary>Properties of a frame that change the text of shaders.</summary>
    [Flags]
    enum Traits { SoftShadows = 1, Lamps = 2, CrispShadows = 4, Ripples = 8, Probes = 16 }

    static readonly (Traits Trait, string Keyword)[] traitKeywords =
        [
        (Traits.SoftShadows, "SOFT_SHADOWS"), (Traits.Lamps, "LAMPS"), (Traits.CrispShadows, "CRISP_SHADOWS"), (Traits.Ripples, "RIPPLES"),
        (Traits.Probes, "PROBES"),
    ];

    /// <summary>Programs of one material: for rigid and for skinned meshes, each without and with a light map.</summary>
    sealed class ForMaterial
    {
        internal readonly (GlProgram? Program, int Version)[] Programs = new (GlProgram?, int)[4];

        /// <summary>Each program's name and keywords, cached so that no strings are allocated when the traits change.</summary>
        internal readonly string?[] Shaders = new string?[4];
    }

    /// <summary>Compiled programs by shader name, material keywords and the traits that the shader uses.</summary>
    readonly Dictionary<(string Shader, Traits Traits), GlProgram?> programs = [];

    readonly Dictionary<string, Traits> known = [];
    Traits traits;
    int seenChanges = ShaderFiles.Changes;
    int version = 1;

    /// <summary>The first version whose programs still exist.</summary>
    int oldest;

    bool hasCompiled;

    internal int Compiled { get; private set; }

    internal GlProgram Missing => field ??= Get("Missing")
        ?? throw new InvalidOperationException("The graphics driver can't compile shaders. Update the driver.");

    /// <summary>
    /// Selects the shader variants for the coming frame, by its quality settings and lamps. Recompiles all shaders if a file has changed.
    /// </summary>
    internal void Begin(FramePacket frame)
    {
        hasCompiled = false;
        if (seenChanges != ShaderFiles.Changes)
        {
            seenChanges = ShaderFiles.Changes;
            Reload();
        }
        var wanted = (frame.Quality.ShadowTaps > 1 ? Traits.SoftShadows : 0)
            | (frame.Lamps.Count + frame.LampTiles.Count > 0 ? Traits.Lamps : 0)
            | (frame.Quality.CrispShadows > 0 ? Traits.CrispShadows : 0)
            | (frame.Quality.Ripples ? Traits.Ripples : 0)
            | (frame.Quality.Probes ? Traits.Probes : 0);
        if (wanted == traits)
            return;
        traits = wanted;
        version++;
    }

    /// <summary>Returns the program with the current traits, or null if it doesn't compile.</summary>
    GlProgram? Get(string shader)
    {
        var key = (shader, traits & AskedBy(shader));
        if (programs.TryGetValue(key, out var program))
            return program;
        hasCompiled = true;
        Compiled++;
        return programs[key] = Compile(key);
    }

    GlProgram? Compile((string Shader, Traits Traits) key)
    {
        var words = key.Shader.Split(' ');
        return GlProgram.Compile(gl, words[0],
            [.. words[1..], .. from entry in traitKeywords where key.Traits.HasFlag(entry.Trait) select entry.Keyword]);
    }

    /// <summary>
    /// Compiles the program that a material will need. If the material has the keyword LAMPS, the program is the one for scenes with lamps.
    /// </summary>
    internal GlProgram? Prepare(Material material)
    {
        const string lamps = "LAMPS";
        var now = traits;
        traits = material.Keywords.Contains(lamps) ? now | Traits.Lamps : now & ~Traits.Lamps;
        var program = Get(string.Join(' ', [material.ShaderName, .. material.Keywords.Where(static keyword => keyword != lamps)]));
        traits = now;
        return program;
    }

    /// <summary>Returns the traits that a shader's text uses. All others make no difference to it.</summary>
    Traits AskedBy(string shader)
    {
        if (known.TryGetValue(shader, out var asked))
            return asked;
        var name = shader.Split(' ')[0];
        if (!known.TryGetValue(name, out asked))
        {
            var text = ShaderText.Whole(name);
            foreach (var (trait, keyword) in traitKeywords)
                if (text.Contains($"#ifdef {keyword}"))
                    asked |= trait;
            known[name] = asked;
        }
        return known[shader] = asked;
    }

    /// <summary>
    /// Returns the program for a material. When the traits change, for example with the first lamp, at most one program is compiled per
    /// frame, and other materials keep their old program until then.
    /// </summary>
    internal GlProgram For(Material material, bool isSkinned = false, bool hasLightMap = false)
    {
        var known = material.Program as ForMaterial;
        if (known == null)
            material.Program = known = new ForMaterial();
        var variant = (isSkinned ? 1 : 0) + (hasLightMap ? 2 : 0);
        ref var kept = ref known.Programs[variant];
        if (kept.Version == version || kept.Program != null && kept.Version >= oldest && hasCompiled)
            return kept.Program!;
        var shader = known.Shaders[variant] ??= string.Join(' ',
        [
            material.ShaderName, .. material.Keywords,
            .. isSkinned ? ["SKINNED"] : (string[])[],
            .. hasLightMap ? ["LIGHT_MAP"] : (string[])[],
        ]);
        kept = (Get(shader) ?? Missing, version);
        return kept.Program;
    }

    void Reload()
    {
        known.Clear();
        foreach (var (key, old) in programs.ToArray())
        {
            if (Compile(key) is not { } fresh)
                continue;
            if (old != null)
                gl.DeleteProgram(old.Handle);
            programs[key] = fresh;
        }
        oldest = ++version;
        Log.Info("Shaders were recompiled.");
    }
}
