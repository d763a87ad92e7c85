namespace Engine.Assets;

/// <summary>An asset with its position in a bundle.</summary>
public sealed record PackedAsset(AssetInfo Info, PackageBundle Bundle, long Offset);
