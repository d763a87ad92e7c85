namespace Engine.Drawing;

/// <summary>
/// Base of resources that the graphics card holds a copy of. The copy is made at the first draw and deleted after Dispose or garbage
/// collection.
/// </summary>
public abstract class GraphicsResource : IDisposable
{
    static int lastId;

    private protected GraphicsResource(string name) => Name = name;

    ~GraphicsResource() => LetGo();

    public string Name { get; }

    /// <summary>Whether this resource replaces one that is missing or broken.</summary>
    public bool IsPlaceholder { get; private protected set; }

    /// <summary>Number by which draws are sorted. Unique within a run of the program.</summary>
    internal int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>Increases when the graphics card's copy is out of date.</summary>
    internal int Version { get; private protected set; } = 1;

    internal bool IsDisposed { get; private set; }

    /// <summary>The drawer's copy of this resource, or null before the first draw.</summary>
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
