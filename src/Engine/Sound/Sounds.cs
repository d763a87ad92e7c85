using System.Collections.Concurrent;
using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>
/// Plays sounds through the sound device. Without a device everything works the same, but nothing is audible. Main thread only.
/// </summary>
public static unsafe class Sounds
{
    internal const int Voices = 64;

    const int Connected = 0x313;

    /// <summary>Context attribute for the type of output.</summary>
    const int OutputMode = 0x19AC;

    /// <summary>Output type that mixes a part of each side into the other ear, which is more pleasant with headphones.</summary>
    const int WithBothEars = 0x19AF;

    /// <summary>Context attribute that enables the limiter against clipping.</summary>
    const int Limiter = 0x199A;

    /// <summary>Seconds between two checks of the sound device.</summary>
    const double Pause = 2;

    /// <summary>Seconds between two checks if there is no device.</summary>
    const double LongPause = 10;

    static readonly List<Voice> voices = [];
    static readonly List<Track> tracks = [];
    static readonly Stack<Track> spare = [];
    static readonly ConcurrentQueue<(uint Buffer, int Opening)> unused = new();
    static ALContext? contexts;
    static AL? al;
    static Device* device;
    static delegate* unmanaged<Device*, void*, int, void> render;
    static delegate* unmanaged<void> holdChanges, takeChanges;
    /// <summary>Number of the current opening of the device. Buffers are only valid for the opening in which they were created.</summary>
    static int opening = 1;
    static double nextLook;
    static Task<nint>? search;

    /// <summary>Called once per frame, before the changes to all sounds are applied.</summary>
    public static event Action? Updating;

    /// <summary>True if there is no sound device. Sounds are still timed as if they were played.</summary>
    public static bool IsSilent => al == null;

    /// <summary>Volume of all sounds.</summary>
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

    /// <summary>Number of sounds that currently have a voice of the device.</summary>
    public static int HeardCount => voices.Count(static voice => voice.Track != null);

    /// <summary>Opens the default device. If there is none, one that is connected later will be used.</summary>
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

    /// <summary>Opens a virtual device, whose output is read with <see cref="Render"/>.</summary>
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

    /// <summary>Fills the buffer with the next samples of the virtual device, in interleaved stereo.</summary>
    public static void Render(Span<float> samples)
    {
        fixed (float* target = samples)
            render(device, target, samples.Length / 2);
    }

    /// <summary>
    /// Plays a clip. <paramref name="ended"/> is called exactly once at the start of a frame after the sound has ended for any reason.
    /// </summary>
    public static PlayingSound Play(SoundClip clip, in SoundSettings settings, Action? ended = null) => Start(clip, null, settings, ended);

    public static PlayingSound Play(SoundClip clip) => Play(clip, new SoundSettings());

    /// <summary>Plays samples that are generated during playback. Such a sound always keeps its voice.</summary>
    public static PlayingSound Play(ISampleSource source, in SoundSettings settings, Action? ended = null) =>
        Start(null, source, settings with { Priority = Math.Max(settings.Priority, SoundSettings.AlwaysHeard) }, ended);

    /// <summary>Updates all sounds for this position and rotation of the listener. Called once per frame, after all movements.</summary>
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

    /// <summary>Stops all sounds and closes the device.</summary>
    public static void Close()
    {
        for (var i = tracks.Count - 1; i >= 0; i--)
            End(i);
        CloseDevice();
        search = null;
    }

    /// <summary>Releases the buffer of a clip that is no longer used. May be called from any thread.</summary>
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

    /// <summary>Gives voices to the loudest sounds and takes them from the softest.</summary>
    static void ShareVoices()
    {
        if (al == null)
            return;
        foreach (var track in tracks)
            if (track is { Voice: not null, Loudness: <= 0, Source: null })
                track.LetGo();
        // At most four sounds get a voice in each frame, which is enough.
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
        // Requires a clear difference, because two similar sounds would otherwise alternate.
        if (chosen.Track!.Settings.Priority >= SoundSettings.AlwaysHeard || !Ranks(track, chosen.Track, 1.25f))
            return false;
        chosen.Track.LetGo();
        track.Take(chosen);
        return true;
    }

    static bool Ranks(Track above, Track other, float margin = 1) => above.Settings.Priority != other.Settings.Priority
        ? above.Settings.Priority > other.Settings.Priority : above.Loudness > other.Loudness * margin;

    /// <summary>
    /// Opens the default device. On Linux this is only attempted if a sound system seems to exist, because the library otherwise prints
    /// errors to the terminal.
    /// </summary>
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

    /// <summary>
    /// Checks the device and switches to another one if it was disconnected. This may take a while, so it is done on a worker thread.
    /// </summary>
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
                    Log.Info("The sound continues on another device.");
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
            Log.Info("A sound device was found.");
    }
}
