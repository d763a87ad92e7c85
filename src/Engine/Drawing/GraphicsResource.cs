namespace Engine.Drawing;

/// Something of which the graphics card holds a copy. The copy is made when it is first drawn, and goes with Dispose
/// or when nobody refers to the resource any more.
public abstract class GraphicsResource : IDisposable
{
    static int lastId;

    private protected GraphicsResource(string name) => Name = name;

    ~GraphicsResource() => LetGo();

    public string Name { get; }

    /// Stands for something that is missing or broken.
    public bool IsPlaceholder { get; private protected set; }

    /// Sorts draws; unique within a run.
    internal int Id { get; } = Interlocked.Increment(ref lastId);

    /// Grows when the card's copy is out of date.
    internal int Version { get; private protected set; } = 1;

    internal bool IsDisposed { get; private set; }

    /// What the drawer keeps for this resource.
    internal DeviceCopy? Copy { get; set; }

    public void Dispose()
    {
        LetGo();
        GC.SuppressFinalize(this);
    }

    public override string ToString() => Name;

    void LetGo()
    {
        IsDisposed = true;
        if (Copy is { } copy)
            DeviceCopy.Released.Enqueue(copy);
        Copy = null;
    }
}
