/*
 * Creates the asset at once but defers setting its fields until the assets they refer to are
 * loaded.
 */
namespace Engine.Assets;

sealed class DataLoader : IAssetLoader
{
    public string Kind => "data";

    public Type AssetType => typeof(DataAsset);

    public object Load(AssetFile file)
    {
        var asset = DataAsset.Read(file.ReadAll(), file, out var fill);
        asset.Address = file.Address;
        file.WhenComplete(fill);
        return asset;
    }
}
