using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>The default microphone of the system. Only one thread may read from it at a time.</summary>
public sealed unsafe class Microphone : ISampleSource, IDisposable
{
    const int Mono16 = 0x1101, WaitingSamples = 0x312;

    /// <summary>Length in seconds of the buffer for samples that haven't been read yet.</summary>
    const float Kept = 0.5f;

    readonly Device* device;
    readonly delegate* unmanaged<Device*, void*, int, void> take;
    readonly delegate* unmanaged<Device*, int, int, int*, void> ask;
    readonly delegate* unmanaged<Device*, void> stop;
    readonly delegate* unmanaged<Device*, byte> close;

    Microphone(ALContext contexts, Device* device, int rate)
    {
        this.device = device;
        Rate = rate;
        take = (delegate* unmanaged<Device*, void*, int, void>)contexts.GetProcAddress(null, "alcCaptureSamples");
        ask = (delegate* unmanaged<Device*, int, int, int*, void>)contexts.GetProcAddress(null, "alcGetIntegerv");
        stop = (delegate* unmanaged<Device*, void>)contexts.GetProcAddress(null, "alcCaptureStop");
        close = (delegate* unmanaged<Device*, byte>)contexts.GetProcAddress(null, "alcCaptureCloseDevice");
        ((delegate* unmanaged<Device*, void>)contexts.GetProcAddress(null, "alcCaptureStart"))(device);
    }

    public int Channels => 1;

    public int Rate { get; }

    /// <summary>
    /// Opens the microphone, or returns null if there is none or access is denied. This may take a while, so call it on a worker thread.
    /// </summary>
    public static Microphone? Open(int rate)
    {
        try
        {
            var contexts = ALContext.GetApi(true);
            var open = (delegate* unmanaged<byte*, uint, int, int, Device*>)contexts.GetProcAddress(null, "alcCaptureOpenDevice");
            var device = open == null ? null : open(null, (uint)rate, Mono16, (int)(rate * Kept));
            return device == null ? null : new Microphone(contexts, device, rate);
        }
        catch (Exception exception) when (exception is FileNotFoundException or DllNotFoundException)
        {
            Log.Warning($"The sound library can't be loaded, so there is no microphone: {exception.Message}");
            return null;
        }
    }

    /// <summary>Reads the samples recorded since the last call. 0 doesn't mean that the recording has ended.</summary>
    public int Read(Span<short> samples)
    {
        var waiting = 0;
        ask(device, WaitingSamples, 1, &waiting);
        var count = Math.Min(waiting, samples.Length);
        fixed (short* target = samples)
            if (count > 0)
                take(device, target, count);
        return count;
    }

    public void Dispose()
    {
        stop(device);
        close(device);
    }
}
