namespace Engine.Assets;

/// What a source knows of an asset without opening it. Kind names the loader; Hash changes with the content.
public sealed record AssetInfo(string Address, string Kind, long Size, string Hash);
