namespace Engine.Assets;

/// <summary>
/// Data that a source has about an asset without opening it. <see cref="Kind"/> selects the loader, and <see cref="Hash"/> changes with the
/// content.
/// </summary>
public sealed record AssetInfo(string Address, string Kind, long Size, string Hash);
