namespace Engine;

/// Something that can be destroyed while others still refer to it. A destroyed one equals null;
/// ?. and ?? can't see that: write target.Alive()?.Stop().
public abstract class EngineObject
{
    static readonly List<EngineObject> queue = [];

    public bool IsDestroyed { get; private set; }

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a.Alive(), b.Alive());

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    /// Gone at the end of this frame.
    public void Destroy() => queue.Add(this);

    /// Gone before the next statement.
    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        OnDestroying();
        IsDestroyed = true;
    }

    internal static void DestroyQueued()
    {
        for (var i = 0; i < queue.Count; i++)
            queue[i].DestroyNow();
        queue.Clear();
    }

    private protected abstract void OnDestroying();
}
