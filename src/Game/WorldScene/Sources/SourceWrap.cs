/*
 * Keeps one shared WrapData for each address, so that an asset asked for by several blocks is
 * loaded once. Get starts the load or returns the known wrapper, and holders count themselves in
 * and out on it. Update, run regularly, destroys the wrappers that have been free for longer than
 * sourceReleaseTime.
 */
using System.Text;
using Engine;

namespace Veyra.WorldScene;

/// Assets of one kind that the streamed world shares, by address.
public sealed class SourceWrap<T> where T : class
{
    readonly Dictionary<string, WrapData<T>> m_dics = [];
    readonly List<string> m_list = [];

    /// Whoever wants to keep it calls AddRef in the same frame. The first priority stays.
    public WrapData<T> Get(string path, uint priority)
    {
        if (m_dics.TryGetValue(path, out var known))
            return known;
        var data = m_dics[path] = new WrapData<T>(priority);
        data.Init(path);
        return data;
    }

    /// Lets go what nobody has held for some time.
    public void Update()
    {
        foreach (var (path, data) in m_dics)
            if (data.CanDestroy && Time.UnscaledNow - data.lastFreeTime > StreamingSceneManager.sourceReleaseTime)
                m_list.Add(path);
        foreach (var path in m_list)
        {
            m_dics[path].Destroy();
            m_dics.Remove(path);
        }
        m_list.Clear();
    }

    public int GetLoadingCount(uint priority) => GetLoadingCount([priority]);

    public int GetLoadingCount(ReadOnlySpan<uint> priorities)
    {
        var count = 0;
        // Failed loads are done as well, so a missing asset doesn't hold up whoever waits for
        // zero.
        foreach (var data in m_dics.Values)
            if (!data.IsDone && priorities.Contains(data.priority))
                count++;
        return count;
    }

    public void Dispose()
    {
        // Doesn't ask for reference counts: wrappers still held elsewhere become empty, so holders
        // should have let go before.
        foreach (var data in m_dics.Values)
            data.Destroy();
        m_dics.Clear();
    }

    internal void Print()
    {
        var text = new StringBuilder($"{typeof(T).Name}  {m_dics.Count}\n  ");
        foreach (var (path, data) in m_dics)
            if (!data.CanDestroy)
                text.Append($"{path}   {data.refCount}\n");
            else if (Time.UnscaledNow - data.lastFreeTime is var free && free <= StreamingSceneManager.sourceReleaseTime)
                text.Append($"{path}   {free}\n");
        MLogRuntime.MLog.Info?.Log(StreamingSource.StreamingSourceLog + text.ToString());
    }
}
