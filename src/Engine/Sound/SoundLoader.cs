using Engine.Assets;

namespace Engine.Sound;

sealed class SoundLoader : IAssetLoader
{
    static readonly Queue<SoundClip> undecoded = [];
    static bool isDecoding;

    public string Kind => SoundFile.Kind;

    public Type AssetType => typeof(SoundClip);

    /// <summary>An empty clip for missing sounds.</summary>
    public object Placeholder { get; } = new SoundClip("missing", 1, 0, 0, []);

    public object Load(AssetFile file)
    {
        using var stream = file.Open();
        var clip = SoundFile.Read(stream, file.Address);
        DecodeSoon(clip);
        return clip;
    }

    /// <summary>
    /// Queues a clip for decoding on a single worker. Hundreds of clips are loaded at the start, and decoding them on the loading threads
    /// would delay everything else.
    /// </summary>
    static void DecodeSoon(SoundClip clip)
    {
        lock (undecoded)
        {
            undecoded.Enqueue(clip);
            if (isDecoding)
                return;
            isDecoding = true;
        }
        ThreadPool.UnsafeQueueUserWorkItem(static _ => DecodeAll(), null);
    }

    static void DecodeAll()
    {
        while (Next() is { } clip)
            clip.Decode();

        static SoundClip? Next()
        {
            lock (undecoded)
            {
                isDecoding = undecoded.TryDequeue(out var clip);
                return clip;
            }
        }
    }
}
