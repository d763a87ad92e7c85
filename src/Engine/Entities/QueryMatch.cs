namespace Engine.Entities;

/// <summary>
/// Describes how a query applies to one archetype: indices of columns that must be enabled, must be disabled, must be enabled in at least
/// one of them, or must have changed.
/// </summary>
sealed class QueryMatch(Archetype archetype, int[] on, int[] off, int[] any, int[] changed)
{
    internal Archetype Archetype => archetype;

    internal UInt128 RowsOf(Chunk chunk)
    {
        var rows = chunk.AllRows;
        foreach (var column in on)
            rows &= chunk.Bits[column];
        foreach (var column in off)
            rows &= ~chunk.Bits[column];
        if (any.Length == 0)
            return rows;
        var some = UInt128.Zero;
        foreach (var column in any)
            some |= chunk.Bits[column];
        return rows & some;
    }

    internal bool HasChanged(Chunk chunk, uint since)
    {
        foreach (var column in changed)
            if (chunk.Versions[column] <= since)
                return false;
        return true;
    }
}
