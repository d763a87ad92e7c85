using Engine;
using Engine.Assets;

namespace Veyra.WorldScene;

/// An asset that several blocks share. It is let go some time after the last of them has let go.
public sealed class WrapData<T> where T : class
{
    AssetHandle? m_resourceHandle;
    T? m_value;

    internal WrapData(uint priority) => this.priority = priority;

    /// Negative while somebody holds it, and before anybody does.
    public double lastFreeTime { get; private set; } = -1;

    public uint priority { get; private set; }

    public int refCount { get; private set; }

    /// Whether the load has ended, well or badly.
    public bool IsDone { get; private set; }

    /// There is nothing to show: not yet, or for ever.
    public bool IsNull => m_value == null;

    public bool CanDestroy => refCount < 1;

    public T? GetValue() => m_value;

    public M? GetValue<M>() where M : class => m_value as M;

    public void AddRef()
    {
        lastFreeTime = -1;
        refCount++;
    }

    public void RemoveRef()
    {
        if (--refCount <= 0)
            lastFreeTime = Time.UnscaledNow;
    }

    public void SetPriority(uint value) => priority = value;

    /// A tile without a file is an empty one. Whatever else is missing is reported, and shown by a placeholder.
    internal void Init(string path)
    {
        if (typeof(T) == typeof(DataAsset) && !AssetStore.Default.Has(path))
        {
            IsDone = true;
            return;
        }
        m_resourceHandle = AssetStore.Default.Load(path, priority);
        m_resourceHandle.Completed += handle =>
        {
            IsDone = true;
            m_value = handle.Get<T>();
        };
    }

    /// Also in the middle of the load, which then ends nowhere.
    internal void Destroy()
    {
        m_resourceHandle?.Release();
        (m_resourceHandle, m_value, refCount, IsDone) = (null, null, 0, false);
    }
}
