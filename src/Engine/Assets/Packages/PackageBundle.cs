namespace Engine.Assets;

/// <summary>A file that holds some of a package's assets, one after the other. It is named by its SHA-256.</summary>
public sealed record PackageBundle(string Hash, long Size);
