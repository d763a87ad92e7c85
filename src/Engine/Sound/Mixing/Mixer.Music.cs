/*
 * Plays one piece of music at a time as a mix of parts whose levels follow a state. PlayMusic just
 * chooses the piece and fades out the old one; UpdateMusic, called with each update of the mixer,
 * waits for the clips, starts the mix and later adapts its levels. Postings with a callback are
 * held in waitForMusic until the piece is replaced or ended.
 */
namespace Engine.Sound.Mixing;

public static partial class Mixer
{
    /// <summary>Seconds in which the music fades out or in when the piece changes.</summary>
    const float MusicFade = 3;

    static string pieceName = "";
    static MusicPiece? piece;
    static SoundTakes[]? pieceTakes;
    static MusicMix? mix;
    /// <summary>
    /// State for which Levels last calculated the mix; UpdateMusic compares it to notice a change.
    /// </summary>
    static string mixState = "";
    static PlayingSound music;

    /// <summary>Postings whose callback waits for the end of the piece.</summary>
    static readonly List<Posting> waitForMusic = [];

    /// <summary>Name of the current piece; empty if there is none.</summary>
    public static string Music => pieceName;

    /// <summary>
    /// Starts a piece and ends the previous one. If the piece is already playing, it continues. An empty name ends the music.
    /// </summary>
    static void PlayMusic(string name, Posting? posting = null)
    {
        if (!name.Equals(pieceName, StringComparison.OrdinalIgnoreCase))
        {
            music.Stop(MusicFade);
            (pieceName, piece, pieceTakes, mix) = ("", null, null, null);
            foreach (var waiting in waitForMusic)
                Finish(waiting);
            waitForMusic.Clear();
            if (name.Length == 0)
                return;
            if (!pieces.TryGetValue(name, out piece))
            {
                Fault("piece of music", name);
                return;
            }
            pieceName = name;
        }
        if (posting is not { Ended: not null } || name.Length == 0)
            return;
        // Finish takes this back when the piece changes, so the callback waits until then.
        posting.Left++;
        waitForMusic.Add(posting);
    }

    static void ForMusic(string name, SoundVerb verb, float seconds)
    {
        if (name.Length == 0 || !name.Equals(pieceName, StringComparison.OrdinalIgnoreCase))
            return;
        // Stopping ignores the seconds and fades over MusicFade.
        if (verb == SoundVerb.Pause)
            music.Pause(seconds);
        else if (verb == SoundVerb.Resume)
            music.Resume(seconds);
        else
            PlayMusic("");
    }

    static void UpdateMusic()
    {
        if (piece == null || Sounds.IsSilent)
            return;
        // If the mix has ended while its piece is still chosen, the code below starts it again
        // with the next takes.
        if (mix != null && music.IsPlaying)
        {
            if (GetState(piece.By) != mixState)
                mix.Change(Levels(piece), MayPause(piece));
            return;
        }
        pieceTakes ??= [.. piece.Parts.Select(TakesOf)];
        if (!Array.TrueForAll(pieceTakes, static takes => takes.IsLoaded))
            return;
        mix = new MusicMix([.. pieceTakes.Select(static takes => takes.Next())], piece, Levels(piece), MayPause(piece));
        // Without a piece, the next updates return early instead of building the empty mix again.
        if (mix.IsEmpty)
        {
            piece = null;
            return;
        }
        music = Sounds.Play(mix, new SoundSettings { Group = BusOf(piece.Bus).Group, FadeIn = MusicFade / 2 });
    }

    static bool MayPause(MusicPiece piece) => piece.PausesIn.Contains(GetState(piece.By), StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Returns a factor per part, such as 0.1 for -20 decibels. Parts without a value are silent. A
    /// state without a mix uses the first one, and a piece without mixes plays all parts at full
    /// level.
    /// </summary>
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
