using System.Collections.Concurrent;
using Silk.NET.OpenAL;

namespace Engine.Sound;

/// The ear of the game. Without a device everything works the same and nothing is heard. Main thread only.
public static unsafe class Sounds
{
    internal const int Voices = 64;

    const int Connected = 0x313;

    /// Keeps a part of each side for the other ear, which is easier on headphones.
    const int OutputMode = 0x19AC, WithBothEars = 0x19AF;

    /// Takes back what would be louder than the device can play.
    const int Limiter = 0x199A;

    /// Seconds between two looks at the device, and for one where there is none.
    const double Pause = 2, LongPause = 10;

    static readonly List<Voice> voices = [];
    static readonly List<Track> tracks = [];
    static readonly Stack<Track> spare = [];
    static readonly ConcurrentQueue<(uint Buffer, int Opening)> unused = new();
    static ALContext? contexts;
    static AL? al;
    static Device* device;
    static delegate* unmanaged<Device*, void*, int, void> render;
    static delegate* unmanaged<void> holdChanges, takeChanges;
    /// Buffers live as long as the device stays open.
    static int opening = 1;
    static double nextLook;
    static Task<nint>? search;

    /// Last chance to move and change what plays, before the ear takes it.
    public static event Action? Updating;

    /// Nothing is heard. What plays goes on all the same.
    public static bool IsSilent => al == null;

    /// Of everything together.
    public static float Volume
    {
        get;
        set
        {
            field = value;
            al?.SetListenerProperty(ListenerFloat.Gain, value);
        }
    } = 1;

    public static Vector3 ListenerPosition { get; private set; }

    public static int PlayingCount => tracks.Count;

    /// How many of them are heard.
    public static int HeardCount => voices.Count(static voice => voice.Track != null);

    /// The system's usual output. Where there is none, one that comes later is taken.
    public static void Open()
    {
        Close();
        if (!TryLoad())
            return;
        device = (Device*)FindDevice();
        Start(OutputMode, WithBothEars, Limiter, 1, 0);
        if (!IsSilent)
            return;
        Log.Warning("No sound device could be opened: the game is silent.");
        search = Task.FromResult<nint>(0);
    }

    /// Into memory instead of the air: Render takes what would be heard.
    public static void OpenInMemory()
    {
        Close();
        if (!TryLoad())
            throw new DllNotFoundException("The sound library is missing.");
        device = ((delegate* unmanaged<byte*, Device*>)contexts!.GetProcAddress(null, "alcLoopbackOpenDeviceSOFT"))(null);
        render = (delegate* unmanaged<Device*, void*, int, void>)contexts.GetProcAddress(null, "alcRenderSamplesSOFT");
        const int channels = 0x1990, stereo = 0x1501, type = 0x1991, floats = 0x1406, frequency = 0x1007;
        Start(channels, stereo, type, floats, frequency, SoundFile.Rate, OutputMode, WithBothEars, Limiter, 1, 0);
    }

    /// Left and right beside each other.
    public static void Render(Span<float> samples)
    {
        fixed (float* target = samples)
            render(device, target, samples.Length / 2);
    }

    /// Whoever waits for its end hears of it once, at the start of a frame, however it ends.
    public static PlayingSound Play(SoundClip clip, in SoundSettings settings, Action? ended = null) => Start(clip, null, settings, ended);

    public static PlayingSound Play(SoundClip clip) => Play(clip, new SoundSettings());

    /// Samples that are made while they play. They are always heard.
    public static PlayingSound Play(ISampleSource source, in SoundSettings settings, Action? ended = null) =>
        Start(null, source, settings with { Priority = Math.Max(settings.Priority, SoundSettings.AlwaysHeard) }, ended);

    /// Once a frame, after all that plays and moves, with the place of the ear.
    public static void Update(Vector3 position, Quaternion rotation)
    {
        ListenerPosition = position;
        SoundRooms.Update(position);
        Updating?.Invoke();
        if (holdChanges != null)
            holdChanges();
        if (al != null)
        {
            var forward = Vector3.Transform(Vector3.UnitZ, rotation);
            var up = Vector3.Transform(Vector3.UnitY, rotation);
            var axes = stackalloc float[] { forward.X, forward.Y, -forward.Z, up.X, up.Y, -up.Z };
            al.SetListenerProperty(ListenerVector3.Position, position.X, position.Y, -position.Z);
            al.SetListenerProperty(ListenerFloatArray.Orientation, axes);
        }
        for (var i = tracks.Count - 1; i >= 0; i--)
            if (!tracks[i].Advance(Time.UnscaledDelta))
                End(i);
        ShareVoices();
        if (takeChanges != null)
            takeChanges();
        if (Time.UnscaledNow >= nextLook)
            LookAfterDevice();
    }

    /// All that plays ends.
    public static void Close()
    {
        for (var i = tracks.Count - 1; i >= 0; i--)
            End(i);
        CloseDevice();
        search = null;
    }

    /// From any thread: nobody can play this clip any more.
    internal static void LetGo(SoundClip clip) => unused.Enqueue((clip.Buffer, clip.Opening));

    internal static uint BufferOf(SoundClip clip)
    {
        if (clip.Opening == opening)
            return clip.Buffer;
        clip.Decode();
        clip.Buffer = al!.GenBuffer();
        clip.Opening = opening;
        fixed (short* data = clip.Samples)
            al.BufferData(clip.Buffer, clip.Format, data, clip.Samples.Length * sizeof(short), SoundFile.Rate);
        return clip.Buffer;
    }

    static PlayingSound Start(SoundClip? clip, ISampleSource? source, in SoundSettings settings, Action? ended)
    {
        var track = spare.Count > 0 ? spare.Pop() : new Track();
        track.Start(clip, source, settings, ended);
        tracks.Add(track);
        if (al != null)
            GiveVoice(track);
        return new PlayingSound(track);
    }

    static void End(int index)
    {
        var track = tracks[index];
        tracks[index] = tracks[^1];
        tracks.RemoveAt(tracks.Count - 1);
        track.End();
        spare.Push(track);
    }

    /// What is loud enough comes back, and the softest make room for it.
    static void ShareVoices()
    {
        if (al == null)
            return;
        foreach (var track in tracks)
            if (track is { Voice: not null, Loudness: <= 0, Source: null })
                track.LetGo();
        // A few each frame are plenty.
        for (var i = 0; i < 4; i++)
        {
            Track? best = null;
            foreach (var track in tracks)
                if (track is { Voice: null, IsPaused: false, Loudness: > 0 } && (best == null || Ranks(track, best)))
                    best = track;
            if (best == null || !GiveVoice(best))
                return;
        }
    }

    static bool GiveVoice(Track track)
    {
        if (track is { Loudness: <= 0, Source: null })
            return false;
        var chosen = voices[0];
        foreach (var voice in voices)
        {
            if (voice.Track == null)
            {
                track.Take(voice);
                return true;
            }
            if (Ranks(chosen.Track!, voice.Track))
                chosen = voice;
        }
        // A little louder isn't enough: two of a kind would take turns.
        if (chosen.Track!.Settings.Priority >= SoundSettings.AlwaysHeard || !Ranks(track, chosen.Track, 1.25f))
            return false;
        chosen.Track.LetGo();
        track.Take(chosen);
        return true;
    }

    static bool Ranks(Track above, Track other, float margin = 1) => above.Settings.Priority != other.Settings.Priority
        ? above.Settings.Priority > other.Settings.Priority : above.Loudness > other.Loudness * margin;

    /// Linux is only asked where something could answer: its libraries fill the terminal with alarms otherwise.
    static nint FindDevice()
    {
        var session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run";
        var canBeThere = !OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("ALSOFT_DRIVERS") != null
            || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
            || File.Exists($"{session}/pulse/native") || File.Exists($"{session}/pipewire-0")
            || Directory.Exists("/dev/snd") && Directory.EnumerateFileSystemEntries("/dev/snd", "pcm*").Any();
        return canBeThere ? (nint)contexts!.OpenDevice("") : 0;
    }

    static bool TryLoad()
    {
        try
        {
            contexts ??= ALContext.GetApi(true);
            return true;
        }
        catch (Exception exception) when (exception is FileNotFoundException or DllNotFoundException)
        {
            Log.Warning($"The sound library can't be loaded, so the game is silent: {exception.Message}");
            return false;
        }
    }

    static void Start(params ReadOnlySpan<int> wishes)
    {
        if (device == null)
            return;
        Context* context;
        fixed (int* list = wishes)
            context = contexts!.CreateContext(device, list);
        if (context == null || !contexts.MakeContextCurrent(context))
        {
            contexts.CloseDevice(device);
            device = null;
            return;
        }
        al = AL.GetApi(true);
        al.DistanceModel(DistanceModel.InverseDistanceClamped);
        al.SetListenerProperty(ListenerFloat.Gain, Volume);
        holdChanges = (delegate* unmanaged<void>)al.GetProcAddress("alDeferUpdatesSOFT");
        takeChanges = (delegate* unmanaged<void>)al.GetProcAddress("alProcessUpdatesSOFT");
        var effects = SoundEffects.Find(al);
        var streams = new Stack<SoundStream>();
        while (voices.Count < Voices)
            voices.Add(new Voice(al, effects, streams));
    }

    static void CloseDevice()
    {
        foreach (var track in tracks)
            track.LetGo();
        voices.Clear();
        opening++;
        if (contexts != null && device != null)
        {
            var context = contexts.GetCurrentContext();
            contexts.MakeContextCurrent(null);
            contexts.DestroyContext(context);
            contexts.CloseDevice(device);
        }
        al = null;
        device = null;
        holdChanges = takeChanges = null;
    }

    /// Headphones that were pulled out: go on through what there is now. Systems may take their time, so a worker asks them.
    static void LookAfterDevice()
    {
        nextLook = Time.UnscaledNow + (al == null ? LongPause : Pause);
        if (al == null)
        {
            TakeNewDevice();
            return;
        }
        while (unused.TryDequeue(out var old))
            if (old.Opening == opening)
                al.DeleteBuffer(old.Buffer);
        var isConnected = 1;
        contexts!.GetContextProperty(device, (GetContextInteger)Connected, 1, &isConnected);
        if (isConnected == 0 && search is not { IsCompleted: false })
            ChangeDevice();
    }

    static void ChangeDevice()
    {
        var reopen = (delegate* unmanaged<Device*, byte*, int*, byte>)contexts!.GetProcAddress(device, "alcReopenDeviceSOFT");
        var lost = (nint)device;
        if (reopen != null)
            search = Task.Run(() =>
            {
                if (reopen((Device*)lost, null, null) != 0)
                    Log.Info("The sound goes on through another device.");
                return (nint)0;
            });
    }

    static void TakeNewDevice()
    {
        if (search is not { IsCompleted: true })
            return;
        if (!search.IsCompletedSuccessfully || search.Result == 0)
        {
            search = Task.Run(FindDevice);
            return;
        }
        device = (Device*)search.Result;
        Start(OutputMode, WithBothEars, Limiter, 1, 0);
        search = IsSilent ? Task.FromResult<nint>(0) : null;
        if (!IsSilent)
            Log.Info("There is a sound device now.");
    }
}
