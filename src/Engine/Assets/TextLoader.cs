/*
 * Wraps a file's bytes in a TextAsset, which decodes them on demand.
 */
namespace Engine.Assets;

sealed class TextLoader : IAssetLoader
{
    public string Kind => "text";

    public Type AssetType => typeof(TextAsset);

    public object Load(AssetFile file) => new TextAsset(file.Address, file.ReadAll());
}
