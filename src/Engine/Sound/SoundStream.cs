/*
 * Keeps a source supplied with a few queued buffers. Start asks a worker for the first piece;
 * Update, called repeatedly, hands each finished piece to the device and asks for the next. Live
 * sources are instead read within Update, with fewer pieces queued. The worker and Update share
 * space and length, and isMade tells whose turn it is.
 */
using Silk.NET.OpenAL;

namespace Engine.Sound;

/// <summary>Plays a long sound piece by piece. A worker thread prepares the next piece while others are played.</summary>
sealed unsafe class SoundStream(AL al) : IThreadPoolWorkItem
{
    const int Pieces = 4, LivePieces = 3;

    readonly uint[] buffers = al.GenBuffers(Pieces);
    ISampleSource samples = null!;
    uint source;
    short[] space = [];
    int used, size, length;
    volatile bool isMade = true;

    /// <summary>True if no worker thread is using the stream, so that it can be reused.</summary>
    public bool IsAtRest => isMade;

    /// <summary>True once all samples have been passed to the device.</summary>
    public bool IsOver { get; private set; }

    /// <summary>
    /// Call this only while IsAtRest is true, as a worker could still be writing to space.
    /// </summary>
    public void Start(uint newSource, ISampleSource newSamples)
    {
        source = newSource;
        samples = newSamples;
        size = (int)(samples.Rate * samples.PieceSeconds) * samples.Channels;
        if (space.Length < size)
            space = new short[size];
        used = 0;
        IsOver = false;
        if (!samples.IsLive)
            Ask();
    }

    public void Update()
    {
        al.GetSourceProperty(source, GetSourceInteger.BuffersProcessed, out var done);
        // Counts buffers not yet used plus those played: with 4 pieces, 3 used and 1 done, 2 are
        // free.
        var free = (samples.IsLive ? LivePieces : Pieces) - used + done;
        for (; free > 0 && isMade && !IsOver; free--)
        {
            if (samples.IsLive)
                Execute();
            IsOver = length == 0;
            if (IsOver)
                return;
            Give(TakeBuffer());
            // Comes after Give, because the worker overwrites space.
            if (!samples.IsLive)
                Ask();
        }
    }

    uint TakeBuffer()
    {
        if (used < (samples.IsLive ? LivePieces : Pieces))
            return buffers[used++];
        var buffer = 0u;
        al.SourceUnqueueBuffers(source, 1, &buffer);
        return buffer;
    }

    void Give(uint buffer)
    {
        fixed (short* data = space)
            al.BufferData(buffer, samples.Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16, data, length * sizeof(short),
                samples.Rate);
        al.SourceQueueBuffers(source, 1, &buffer);
    }

    public void Execute()
    {
        try
        {
            length = samples.Read(space.AsSpan(0, size));
        }
        catch (Exception exception)
        {
            // An empty piece makes Update end the stream.
            length = 0;
            Log.Exception(exception, "Generating a sound");
        }
        // Set last, so that Update sees the finished length and samples.
        isMade = true;
    }

    void Ask()
    {
        // Cleared before queueing, or a fast worker's true would be overwritten and the stream
        // would stall.
        isMade = false;
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }
}
