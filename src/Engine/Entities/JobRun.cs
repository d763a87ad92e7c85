namespace Engine.Entities;

/// <summary>
/// Runs a job over the chunks of its query. There is one instance for each type of job, so that running it allocates nothing.
/// </summary>
sealed class JobRun<TJob> : IJobRun where TJob : struct, IJob
{
    internal static readonly JobRun<TJob> Instance = new();

    readonly List<(QueryMatch Match, Chunk Chunk)> chunks = [];
    EntityWorld world = null!;
    long firstOrder;
    TJob job;

    internal void Run(EntityWorld world, Query query, in TJob job, int fewestForWorkers)
    {
        this.world = world;
        this.job = job;
        var found = query.GetEnumerator();
        while (found.MoveNext())
            chunks.Add((found.Match, found.Chunk));
        found.Dispose();
        firstOrder = world.NextOrder(chunks.Count);
        try
        {
            if (chunks.Count >= fewestForWorkers)
                JobWorkers.Run(this, chunks.Count);
            else
                for (var i = 0; i < chunks.Count; i++)
                    Execute(i);
        }
        finally
        {
            CommandBuffer.Order = 0;
            chunks.Clear();
            this.job = default;
        }
    }

    public void Execute(int part)
    {
        var (match, chunk) = chunks[part];
        CommandBuffer.Order = firstOrder + part;
        // Each chunk works on a copy of the job, so that changes to the job's fields don't affect other chunks.
        var own = job;
        own.Execute(new Rows(world, chunk, match.RowsOf(chunk)));
    }
}
