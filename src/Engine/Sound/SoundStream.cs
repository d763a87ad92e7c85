using Silk.NET.OpenAL;

namespace Engine.Sound;

/// Gives a long sound to a source piece by piece. A worker decodes the next piece while others play.
sealed unsafe class SoundStream(AL al, uint source, SoundClip clip) : IThreadPoolWorkItem, IDisposable
{
    const int Pieces = 4;

    readonly uint[] buffers = al.GenBuffers(Pieces);
    readonly SoundDecoder decoder = new(clip);
    readonly short[] piece = new short[SoundFile.Rate / 4 * clip.Channels];
    int used, length;
    volatile bool isDecoded;

    public bool IsLooping { get; set; }

    /// All of it was given to the source.
    public bool IsOver { get; private set; }

    public void Start()
    {
        Execute();
        Update();
    }

    public void Update()
    {
        if (!isDecoded || IsOver)
            return;
        var buffer = 0u;
        if (used < Pieces)
            buffer = buffers[used++];
        else
        {
            al.GetSourceProperty(source, GetSourceInteger.BuffersProcessed, out var done);
            if (done == 0)
                return;
            al.SourceUnqueueBuffers(source, 1, &buffer);
        }
        IsOver = length == 0;
        if (IsOver)
            return;
        fixed (short* samples = piece)
            al.BufferData(buffer, clip.Format, samples, length * sizeof(short), SoundFile.Rate);
        al.SourceQueueBuffers(source, 1, &buffer);
        isDecoded = false;
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    public void Execute()
    {
        length = decoder.Read(piece, IsLooping);
        isDecoded = true;
    }

    /// After the source has let go of the buffers.
    public void Dispose() => al.DeleteBuffers(buffers);
}
