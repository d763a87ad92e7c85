using Engine.Assets;

namespace Engine.Interface;

/// <summary>Loads the family of a font file. The bold file is found by replacing "Regular" in the name with "Bold".</summary>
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
