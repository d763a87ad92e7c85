/*
 * Opens the file as a stream for TextureFile to decode, and names the texture after its address.
 */
using Engine.Drawing;

namespace Engine.Assets;

sealed class TextureLoader : IAssetLoader
{
    public string Kind => TextureFile.Kind;

    public Type AssetType => typeof(Texture);

    public object Placeholder => Texture.Missing;

    public object Load(AssetFile file)
    {
        using var stream = file.Open();
        return TextureFile.Read(stream, file.Address);
    }
}
