using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// All compiled shaders. After a change of a file they are compiled anew, and an old one stays if the new one fails.
sealed class GlPrograms(GL gl)
{
    /// What holds for a whole frame and changes the text of shaders.
    [Flags]
    enum Traits { SoftShadows = 1, Lamps = 2, CrispShadows = 4, Ripples = 8, Probes = 16 }

    static readonly (Traits Trait, string Keyword)[] traitKeywords =
        [
        (Traits.SoftShadows, "SOFT_SHADOWS"), (Traits.Lamps, "LAMPS"), (Traits.CrispShadows, "CRISP_SHADOWS"), (Traits.Ripples, "RIPPLES"),
        (Traits.Probes, "PROBES"),
    ];

    /// What a material keeps: a program for stiff meshes and one for skinned ones, each without and with a light map.
    sealed class ForMaterial
    {
        internal readonly (GlProgram? Program, int Version)[] Programs = new (GlProgram?, int)[4];

        /// Each shader's name and keywords, so that no text is made when the traits of frames change.
        internal readonly string?[] Shaders = new string?[4];
    }

    /// By a shader's name with the keywords of materials, and the traits that it asks for.
    readonly Dictionary<(string Shader, Traits Traits), GlProgram?> programs = [];

    readonly Dictionary<string, Traits> known = [];
    Traits traits;
    int seenChanges = ShaderFiles.Changes;
    int version = 1;
    bool hasCompiled;

    internal int Compiled { get; private set; }

    internal GlProgram Missing => field ??= Get("Missing")
        ?? throw new InvalidOperationException("The graphics driver compiles no shaders: update it.");

    /// Keywords that hold for all shaders of the coming frame.
    internal void Begin(FramePacket frame)
    {
        hasCompiled = false;
        if (seenChanges != ShaderFiles.Changes)
        {
            seenChanges = ShaderFiles.Changes;
            Reload();
        }
        var wanted = (frame.Quality.ShadowTaps > 1 ? Traits.SoftShadows : 0) | (frame.Lamps.Count + frame.LampTiles.Count > 0 ? Traits.Lamps : 0)
            | (frame.Quality.CrispShadows > 0 ? Traits.CrispShadows : 0) | (frame.Quality.Ripples ? Traits.Ripples : 0)
            | (frame.Quality.Probes ? Traits.Probes : 0);
        if (wanted == traits)
            return;
        traits = wanted;
        version++;
    }

    /// Null when it doesn't compile.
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

    /// What a material will be drawn with; when it names the lamps among its keywords, from the first lamp on.
    internal GlProgram? Prepare(Material material)
    {
        const string lamps = "LAMPS";
        var now = traits;
        traits = material.Keywords.Contains(lamps) ? now | Traits.Lamps : now & ~Traits.Lamps;
        var program = Get(string.Join(' ', [material.ShaderName, .. material.Keywords.Where(static keyword => keyword != lamps)]));
        traits = now;
        return program;
    }

    /// Other traits change nothing in the text of this shader.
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

    /// When the first lamp asks for other programs, one is compiled in each frame; until its turn comes a
    /// material keeps the one it has.
    internal GlProgram For(Material material, bool isSkinned = false, bool hasLightMap = false)
    {
        var known = material.Program as ForMaterial;
        if (known == null)
            material.Program = known = new ForMaterial();
        var variant = (isSkinned ? 1 : 0) + (hasLightMap ? 2 : 0);
        ref var kept = ref known.Programs[variant];
        if (kept.Version == version || kept.Program != null && hasCompiled)
            return kept.Program!;
        var shader = known.Shaders[variant] ??= string.Join(' ',
            [material.ShaderName, .. material.Keywords, .. isSkinned ? ["SKINNED"] : (string[])[], .. hasLightMap ? ["LIGHT_MAP"] : (string[])[]]);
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
        version++;
        Log.Info("Shaders were compiled anew.");
    }
}
