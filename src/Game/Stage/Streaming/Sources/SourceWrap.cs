using System.Text;

namespace Veyra.Stage.Streaming;

/// <summary>Shared assets of one type, by address.</summary>
public sealed class SourceWrap<T> where T : class
{
    readonly Dictionary<string, WrapData<T>> dics = [];
    readonly List<string> list = [];

    /// <summary>
    /// Returns an asset and starts loading it if necessary. Call AddRef in the same frame to keep it. The priority of the first request is
    /// used.
    /// </summary>
    public WrapData<T> Get(string path, uint priority)
    {
        if (dics.TryGetValue(path, out var known))
            return known;
        var data = dics[path] = new WrapData<T>(priority);
        data.Init(path);
        return data;
    }

    /// <summary>Releases assets that haven't been used for some time.</summary>
    public void Update()
    {
        foreach (var (path, data) in dics)
            if (data.CanDestroy && Time.UnscaledNow - data.lastFreeTime > StreamingSceneManager.sourceReleaseTime)
                list.Add(path);
        foreach (var path in list)
        {
            dics[path].Destroy();
            dics.Remove(path);
        }
        list.Clear();
    }

    public int GetLoadingCount(uint priority) => GetLoadingCount([priority]);

    public int GetLoadingCount(ReadOnlySpan<uint> priorities)
    {
        var count = 0;
        foreach (var data in dics.Values)
            if (!data.IsDone && priorities.Contains(data.priority))
                count++;
        return count;
    }

    public void Dispose()
    {
        foreach (var data in dics.Values)
            data.Destroy();
        dics.Clear();
    }

    internal void Print()
    {
        var text = new StringBuilder($"{typeof(T).Name}  {dics.Count}\n  ");
        foreach (var (path, data) in dics)
            if (!data.CanDestroy)
                text.Append($"{path}   {data.refCount}\n");
            else if (Time.UnscaledNow - data.lastFreeTime is var free && free <= StreamingSceneManager.sourceReleaseTime)
                text.Append($"{path}   {free}\n");
        MLog.Info?.Log(StreamingSource.StreamingSourceLog + text.ToString());
    }
}
