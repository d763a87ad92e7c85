using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Loads tiles in their binary format. Hundreds of them are loaded while the player moves, and the general data format would be too slow.
/// </summary>
sealed class TileLoader : IAssetLoader
{
    public string Kind => TileFile.Kind;

    public Type AssetType => typeof(LodInstance);

    public object Load(AssetFile file) => TileFile.Read(file.ReadAll());
}
