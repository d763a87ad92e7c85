using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// An asset that several blocks share. It is let go some time after the last of them has let go.
public sealed class WrapData<T> where T : class
{
    AssetHandle? resourceHandle;
    T? value;

    internal WrapData(uint priority) => this.priority = priority;

    /// Negative while somebody holds it, and before anybody does.
    public double lastFreeTime { get; private set; } = -1;

    public uint priority { get; private set; }

    public int refCount { get; private set; }

    /// Whether the load has ended, well or badly.
    public bool IsDone { get; private set; }

    /// There is nothing to show: not yet, or for ever.
    public bool IsNull => value == null;

    public bool CanDestroy => refCount < 1;

    public T? GetValue() => value;

    public M? GetValue<M>() where M : class => value as M;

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
        resourceHandle = AssetStore.Default.Load(path, priority);
        resourceHandle.Completed += handle =>
        {
            IsDone = true;
            value = handle.Get<T>();
        };
    }

    /// Also in the middle of the load, which then ends nowhere.
    internal void Destroy()
    {
        resourceHandle?.Release();
        resourceHandle = null;
        value = null;
        refCount = 0;
        IsDone = false;
    }
}
