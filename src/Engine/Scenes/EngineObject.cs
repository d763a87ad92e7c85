namespace Engine;

/// <summary>
/// Base of objects that can be destroyed while others still refer to them. A destroyed object compares equal to null. The operators ?. and
/// ?? don't recognise that, so write <c>target.Alive()?.Stop()</c>.
/// </summary>
public abstract class EngineObject
{
    static readonly List<EngineObject> queue = [];

    public bool IsDestroyed { get; private set; }

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a.Alive(), b.Alive());

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    /// <summary>Destroys the object at the end of the frame.</summary>
    public void Destroy() => queue.Add(this);

    /// <summary>Destroys the object immediately.</summary>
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
