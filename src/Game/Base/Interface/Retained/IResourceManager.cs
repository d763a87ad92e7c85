namespace RUI;

/// <summary>Loads the assets that panels show.</summary>
public interface IResourceManager
{
    /// <summary>
    /// Loads an asset and passes it to the callback, or null if that fails. Each request for a scene object creates a new one.
    /// </summary>
    void LoadAsync<T>(string path, Action<T?>? callback) where T : class;

    void UnLoadAsync(string path);

    bool IsLoaded(string path);
}
