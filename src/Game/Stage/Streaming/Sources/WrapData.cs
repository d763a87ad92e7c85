using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>An asset shared by several blocks. It is released some time after its last use.</summary>
public sealed class WrapData<T> where T : class
{
    AssetHandle? resourceHandle;
    T? value;

    internal WrapData(uint priority) => this.priority = priority;

    /// <summary>Time when the last reference was released. Negative if the asset is in use or has never been used.</summary>
    public double lastFreeTime { get; private set; } = -1;

    public uint priority { get; private set; }

    public int refCount { get; private set; }

    /// <summary>Whether loading has ended, successfully or not.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Whether there is no asset, because it is still loading or doesn't exist.</summary>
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

    /// <summary>
    /// Starts loading the asset. A missing tile file stands for an empty tile. Other missing assets are logged and replaced by a
    /// placeholder.
    /// </summary>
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

    /// <summary>Releases the asset, even while it is loading.</summary>
    internal void Destroy()
    {
        resourceHandle?.Release();
        resourceHandle = null;
        value = null;
        refCount = 0;
        IsDone = false;
    }
}
