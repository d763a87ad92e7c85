namespace RUI;

/// Where screens get what they show.
public interface IResourceManager
{
    /// Null when it can't be had. Each who asks for an object gets one of his own.
    void LoadAsync<T>(string path, Action<T?>? callback) where T : class;

    void UnLoadAsync(string path);

    bool IsLoaded(string path);
}
