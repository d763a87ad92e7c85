/*
 * Walks the matching archetypes chunk by chunk, skipping chunks that are unchanged or have no
 * matching row. The constructor calls BeginRows and Dispose calls EndRows, so an enumerator must
 * be disposed, as foreach does.
 */
namespace Engine.Entities;

/// <summary>Enumerates the chunks that contain entities of the query.</summary>
public ref struct QueryEnumerator
{
    readonly EntityWorld world;
    readonly List<QueryMatch> matches;
    readonly uint since;
    int match;
    int chunk = -1;
    UInt128 rows;

    internal QueryEnumerator(EntityWorld world, Query query)
    {
        this.world = world;
        matches = query.Matches;
        since = query.Since;
        world.BeginRows();
    }

    internal readonly Chunk Chunk => matches[match].Archetype[chunk];

    internal readonly QueryMatch Match => matches[match];

    public readonly Rows Current => new(world, Chunk, rows);

    public bool MoveNext()
    {
        // The chunk index restarts at -1 because the inner loop increments before it tests. The
        // mask stays in rows, so Current doesn't evaluate the bits again.
        for (; match < matches.Count; match++, chunk = -1)
            while (++chunk < Match.Archetype.ChunkCount)
                if (Match.HasChanged(Chunk, since) && (rows = Match.RowsOf(Chunk)) != 0)
                    return true;
        return false;
    }

    public readonly void Dispose() => world.EndRows();
}
