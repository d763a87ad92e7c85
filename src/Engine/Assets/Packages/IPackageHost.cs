namespace Engine.Assets;

/// <summary>A server from which packages are downloaded. May be called from any thread.</summary>
public interface IPackageHost
{
    /// <summary>Opens a file, or throws if it isn't available. With <paramref name="fresh"/>, caches on the way are bypassed.</summary>
    Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel);
}
