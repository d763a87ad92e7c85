using System.Collections.Concurrent;
using Silk.NET.OpenAL;

namespace Engine.Sound;

/// The ear of the game. Without a device everything works the same and nothing is heard. Main thread only.
public static unsafe class Sounds
{
    const int Voices = 48;
    const int Connected = 0x313;

    static readonly List<Voice> voices = [];
    static readonly ConcurrentQueue<(uint Buffer, int Opening)> unused = new();
    static ALContext? contexts;
    static AL? al;
    static Device* device;
    static delegate* unmanaged<Device*, void*, int, void> render;
    /// Buffers live as long as the device stays open.
    static int opening = 1;
    static double nextLook;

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

    /// Of high notes, what reaches the ear: less of them sounds muffled.
    public static float Clearness { get; set; } = 1;

    public static Vector3 ListenerPosition { get; private set; }

    public static int PlayingCount => voices.Count(static voice => !voice.IsFree);

    /// The system's usual output.
    public static void Open()
    {
        Close();
        if (!TryLoad())
            return;
        device = contexts!.OpenDevice("");
        Start(null);
        if (IsSilent)
            Log.Warning("No sound device could be opened: the game is silent.");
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
        Start([channels, stereo, type, floats, frequency, SoundFile.Rate, 0]);
    }

    /// Left and right beside each other.
    public static void Render(Span<float> samples)
    {
        fixed (float* target = samples)
            render(device, target, samples.Length / 2);
    }

    /// When all voices are taken, the softest makes room, if it is softer than this one.
    public static PlayingSound Play(SoundClip clip, in SoundSettings settings)
    {
        if (IsSilent || clip.Length == 0)
            return default;
        var loudness = settings.Volume * (settings.Group?.Volume ?? 1);
        if (settings.Position is { } place)
        {
            var distance = Vector3.Distance(place, ListenerPosition);
            if (distance > settings.HeardWithin && !settings.IsLooping)
                return default;
            loudness *= settings.FullWithin / MathF.Max(distance, settings.FullWithin);
        }
        var chosen = voices[0];
        foreach (var voice in voices)
            if (voice.IsFree || voice.Loudness < chosen.Loudness && !chosen.IsFree)
                chosen = voice;
        if (!chosen.IsFree && chosen.Loudness > loudness)
            return default;
        if (!clip.IsStreamed && clip.Opening != opening)
            Upload(clip);
        return chosen.Start(clip, settings);
    }

    public static PlayingSound Play(SoundClip clip) => Play(clip, new SoundSettings());

    /// Once a frame, with the place of the ear.
    public static void Update(Vector3 position, Quaternion rotation, Vector3 velocity = default)
    {
        ListenerPosition = position;
        if (al == null)
            return;
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var axes = stackalloc float[] { forward.X, forward.Y, -forward.Z, up.X, up.Y, -up.Z };
        al.SetListenerProperty(ListenerVector3.Position, position.X, position.Y, -position.Z);
        al.SetListenerProperty(ListenerVector3.Velocity, velocity.X, velocity.Y, -velocity.Z);
        al.SetListenerProperty(ListenerFloatArray.Orientation, axes);
        foreach (var voice in voices)
            voice.Update();
        if (Time.UnscaledNow >= nextLook)
            LookAfterDevice();
    }

    public static void Close()
    {
        foreach (var voice in voices)
            voice.Stop();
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
    }

    /// From any thread: nobody can play this clip any more.
    internal static void LetGo(SoundClip clip) => unused.Enqueue((clip.Buffer, clip.Opening));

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

    static void Start(int[]? wishes)
    {
        if (device == null)
            return;
        Context* context;
        fixed (int* list = wishes)
            context = contexts!.CreateContext(device, list);
        if (context == null || !contexts.MakeContextCurrent(context))
            return;
        al = AL.GetApi(true);
        al.DistanceModel(DistanceModel.InverseDistanceClamped);
        al.SetListenerProperty(ListenerFloat.Gain, Volume);
        var effects = SoundEffects.Find(al);
        while (voices.Count < Voices)
            voices.Add(new Voice(al, effects, al.GenSource()));
    }

    static void Upload(SoundClip clip)
    {
        (clip.Buffer, clip.Opening) = (al!.GenBuffer(), opening);
        fixed (short* data = clip.Samples)
            al.BufferData(clip.Buffer, clip.Format, data, clip.Samples.Length * sizeof(short), SoundFile.Rate);
    }

    /// Headphones that were pulled out: go on through what there is now.
    static void LookAfterDevice()
    {
        nextLook = Time.UnscaledNow + 2;
        while (unused.TryDequeue(out var old))
            if (old.Opening == opening)
                al!.DeleteBuffer(old.Buffer);
        var isConnected = 1;
        contexts!.GetContextProperty(device, (GetContextInteger)Connected, 1, &isConnected);
        if (isConnected != 0)
            return;
        var reopen = (delegate* unmanaged<Device*, byte*, int*, byte>)contexts.GetProcAddress(device, "alcReopenDeviceSOFT");
        if (reopen != null && reopen(device, null, null) != 0)
            Log.Info("The sound goes on through another device.");
    }
}
