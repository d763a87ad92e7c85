namespace Engine.Assets;

/// An asset and its place in a bundle.
public sealed record PackedAsset(AssetInfo Info, PackageBundle Bundle, long Offset);
