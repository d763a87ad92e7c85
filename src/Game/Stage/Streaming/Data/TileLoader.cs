using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// Hundreds of tiles are read while the player moves: as data files they would keep all loading threads busy.
sealed class TileLoader : IAssetLoader
{
    public string Kind => TileFile.Kind;

    public Type AssetType => typeof(LodInstance);

    public object Load(AssetFile file) => TileFile.Read(file.ReadAll());
}
