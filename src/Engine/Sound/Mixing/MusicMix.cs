namespace Engine.Sound.Mixing;

/// <summary>
/// Mixes the parts of a piece of music into one sound, so that they stay synchronous. Parts are added and removed at the start of a bar.
/// </summary>
sealed class MusicMix : ISampleSource
{
    /// <summary>Seconds in which a part fades in.</summary>
    const float Opening = 0.08f;

    /// <summary>Seconds in which a part fades out.</summary>
    const float Closing = 1.2f;

    readonly Part?[] parts;
    readonly float[] rests;
    readonly bool[] isResting;
    readonly int[] pause;
    readonly int bar, phrase, length;
    volatile float[] wanted;
    volatile bool mayPause;
    float[] goals;
    short[] space = [];
    float[] sum = [];
    int place;
    bool hasBegun, isPausing, isSilent, isWhole;

    /// <summary>Number of phrases until the music pauses or continues.</summary>
    int phrasesLeft;

    /// <summary>Creates a mix. All parts must have the same length. Missing ones are silent.</summary>
    internal MusicMix(SoundClip?[] clips, MusicPiece piece, float[] levels, bool mayPause)
    {
        parts = [.. clips.Select(static clip => clip == null ? null : new Part(clip))];
        rests = piece.Rests;
        isResting = new bool[clips.Length];
        bar = Math.Max((int)(piece.Bar * SoundFile.Rate), 1);
        phrase = bar * Math.Max(piece.Phrase, 1);
        length = clips.Min(static clip => clip?.Length) ?? 0;
        goals = wanted = levels;
        pause = piece.Pause;
        this.mayPause = mayPause;
        phrasesLeft = PhrasesToPlay();
        for (var i = 0; i < parts.Length; i++)
            if (parts[i] is { } part)
                part.Level = levels[i];
    }

    public int Channels => 2;

    internal bool IsEmpty => length == 0;

    /// <summary>Sets the volume of each part from the next bar on, and whether the piece and its parts may pause.</summary>
    internal void Change(float[] levels, bool mayPause)
    {
        wanted = levels;
        this.mayPause = mayPause;
    }

    public int Read(Span<short> samples)
    {
        if (length == 0)
            return 0;
        if (sum.Length < samples.Length)
        {
            sum = new float[samples.Length];
            space = new short[samples.Length];
        }
        sum.AsSpan(0, samples.Length).Clear();
        for (var done = 0; done < samples.Length / 2;)
        {
            if (place % phrase == 0 && hasBegun)
            {
                BeginPhrase();
                for (var i = 0; i < parts.Length && i < rests.Length; i++)
                    isResting[i] = Random.Shared.NextSingle() < rests[i];
            }
            if (place % bar == 0)
                (goals, isSilent, isWhole) = (wanted, isPausing && mayPause, !mayPause);
            hasBegun = true;
            var count = Math.Min(Math.Min(samples.Length / 2 - done, bar - place % bar), length - place);
            for (var i = 0; i < parts.Length; i++)
                parts[i]?.Add(sum.AsSpan(done * 2, count * 2), space, place, isResting[i] && !isWhole || isSilent ? 0 : goals[i]);
            done += count;
            place = (place + count) % length;
        }
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)Math.Clamp(sum[i], short.MinValue, short.MaxValue);
        return samples.Length;
    }

    void BeginPhrase()
    {
        if (pause.Length < 2 || !mayPause || --phrasesLeft > 0)
            return;
        isPausing = !isPausing;
        phrasesLeft = isPausing ? Random.Shared.Next(pause[0], pause[1] + 1) : PhrasesToPlay();
    }

    /// <summary>Returns the number of phrases for one or two repetitions of the piece.</summary>
    int PhrasesToPlay() => Math.Max(length / phrase, 1) * Random.Shared.Next(1, 3);

    sealed class Part(SoundClip clip)
    {
        readonly SoundDecoder decoder = new(clip) { IsLooping = true };
        int next;

        internal float Level { get; set; }

        /// <summary>Adds the samples of this part. A silent part isn't decoded and jumps to the right position when it returns.</summary>
        internal void Add(Span<float> sum, short[] space, int place, float goal)
        {
            if (Level == 0 && goal == 0)
                return;
            if (next != place)
                decoder.Seek(place);
            var samples = space.AsSpan(0, sum.Length / 2 * clip.Channels);
            samples[decoder.Read(samples)..].Clear();
            next = (place + sum.Length / 2) % clip.Length;
            var step = 1 / (SoundFile.Rate * (goal > Level ? Opening : Closing));
            for (var i = 0; i < sum.Length; i += 2)
            {
                Level += Math.Clamp(goal - Level, -step, step);
                sum[i] += samples[clip.Channels == 2 ? i : i / 2] * Level;
                sum[i + 1] += samples[clip.Channels == 2 ? i + 1 : i / 2] * Level;
            }
        }
    }
}
