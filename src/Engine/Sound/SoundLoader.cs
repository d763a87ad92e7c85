using Engine.Assets;

namespace Engine.Sound;

sealed class SoundLoader : IAssetLoader
{
    public string Kind => SoundFile.Kind;

    public Type AssetType => typeof(SoundClip);

    /// <summary>An empty clip for missing sounds.</summary>
    public object Placeholder { get; } = new SoundClip("missing", 1, 0, 0, []);

    public object Load(AssetFile file)
    {
        using var stream = file.Open();
        return SoundFile.Read(stream, file.Address);
    }
}
