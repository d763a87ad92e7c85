/*
 * Loads materials from JSON: colours and numbers are set at once, textures by the action handed to
 * WhenComplete.
 */
using Engine.Drawing;

namespace Engine.Assets;

sealed class MaterialLoader : IAssetLoader
{
    public string Kind => MaterialFile.Kind;

    public Type AssetType => typeof(Material);

    public object Placeholder => Material.Missing;

    public object Load(AssetFile file)
    {
        var material = MaterialFile.Read(file.ReadAll(), file, out var complete);
        file.WhenComplete(complete);
        return material;
    }
}
