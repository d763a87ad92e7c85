namespace Engine.Sound.Mixing;

public static partial class Mixer
{
    /// Seconds in which one piece gives way to another.
    const float MusicFade = 3;

    static string pieceName = "";
    static MusicPiece? piece;
    static SoundTakes[]? pieceTakes;
    static MusicMix? mix;
    static string mixState = "";
    static PlayingSound music;

    /// The piece that was wanted last; empty for none.
    public static string Music => pieceName;

    /// Goes on until another piece begins. The same piece just goes on; an empty name ends it.
    static void PlayMusic(string name)
    {
        if (name.Equals(pieceName, StringComparison.OrdinalIgnoreCase))
            return;
        music.Stop(MusicFade);
        (pieceName, piece, pieceTakes, mix) = ("", null, null, null);
        if (name.Length == 0)
            return;
        if (!pieces.TryGetValue(name, out piece))
        {
            Fault("piece of music", name);
            return;
        }
        pieceName = name;
    }

    static void EndMusic(string name)
    {
        if (name.Equals(pieceName, StringComparison.OrdinalIgnoreCase))
            PlayMusic("");
    }

    static void UpdateMusic()
    {
        if (piece == null || Sounds.IsSilent)
            return;
        if (mix != null && music.IsPlaying)
        {
            if (GetState(piece.By) != mixState)
                mix.Change(Levels(piece));
            return;
        }
        pieceTakes ??= [.. piece.Parts.Select(TakesOf)];
        if (!Array.TrueForAll(pieceTakes, static takes => takes is { IsLoaded: true, IsMissing: false }))
            return;
        mix = new MusicMix([.. pieceTakes.Select(static takes => takes.Next()!)], piece, Levels(piece));
        music = Sounds.Play(mix, new SoundSettings { Group = BusOf(piece.Bus).Group, FadeIn = MusicFade / 2 });
    }

    static float[] Levels(MusicPiece piece)
    {
        mixState = GetState(piece.By);
        var levels = new float[piece.Parts.Length];
        if (piece.Mixes.GetValueOrDefault(mixState) is not { } wanted)
            wanted = piece.Mixes.Values.FirstOrDefault() ?? [.. piece.Parts.Select(static _ => (float?)0)];
        for (var i = 0; i < levels.Length && i < wanted.Length; i++)
            levels[i] = wanted[i] is { } decibels ? MathF.Pow(10, decibels / 20) : 0;
        return levels;
    }
}
