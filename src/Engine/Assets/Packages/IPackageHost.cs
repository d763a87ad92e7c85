namespace Engine.Assets;

/// Where packages are downloaded from. Called from any thread.
public interface IPackageHost
{
    /// Throws when the file can't be had. With fresh, no cache on the way may answer.
    Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel);
}
