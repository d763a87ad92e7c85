using Engine.Assets;

namespace Engine.Interface;

/// The family that a font file belongs to: "Regular" in its name stands for "Bold" in the other's.
sealed class FontLoader : IAssetLoader
{
    public string Kind => "font";

    public Type AssetType => typeof(Font);

    public object Load(AssetFile file)
    {
        var bold = file.Address.Replace("Regular", "Bold");
        return Font.Load(file.Address, AssetStore.With(bold).Has(bold) ? bold : file.Address);
    }
}
