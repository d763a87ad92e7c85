using System.Text;

namespace Veyra.Stage.Streaming;

/// Assets of one kind that the streamed world shares, by address.
public sealed class SourceWrap<T> where T : class
{
    readonly Dictionary<string, WrapData<T>> dics = [];
    readonly List<string> list = [];

    /// Whoever wants to keep it calls AddRef in the same frame. The first priority stays.
    public WrapData<T> Get(string path, uint priority)
    {
        if (dics.TryGetValue(path, out var known))
            return known;
        var data = dics[path] = new WrapData<T>(priority);
        data.Init(path);
        return data;
    }

    /// Lets go what nobody has held for some time.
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
