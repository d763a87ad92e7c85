namespace Engine.Interface;

/// <summary>Caches the last few sizes that were measured for an element, until its content changes.</summary>
struct FitMemory
{
    internal const int Size = 4;

    [System.Runtime.CompilerServices.InlineArray(Size)]
    struct Entries
    {
        (Vector2 Space, int Exact, Vector2 Fit) first;
    }

    Entries entries;
    int count;

    /// <summary>Size for which the children were placed.</summary>
    internal Vector2 Placed;

    internal bool IsPlaced;

    internal void Forget()
    {
        count = 0;
        IsPlaced = false;
    }

    internal readonly bool TryFind(Vector2 space, int exact, out Vector2 fit)
    {
        for (var i = Math.Min(count, Size) - 1; i >= 0; i--)
            if (entries[i].Space == space && entries[i].Exact == exact)
            {
                fit = entries[i].Fit;
                return true;
            }
        fit = default;
        return false;
    }

    internal void Keep(Vector2 space, int exact, Vector2 fit) => entries[count++ % Size] = (space, exact, fit);
}
