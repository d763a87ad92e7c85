namespace Engine.Assets;

/// A file with some of a package's assets one after the other. It is named by its SHA-256.
public sealed record PackageBundle(string Hash, long Size);
