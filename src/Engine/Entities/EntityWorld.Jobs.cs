namespace Engine.Entities;

public partial class EntityWorld
{
    /// <summary>
    /// Smallest number of chunks for which worker threads are used. For fewer, the time saved isn't worth the risk that a worker is delayed
    /// by other programs.
    /// </summary>
    const int FewestChunks = 8;

    long order = 1;

    /// <summary>If false, all jobs run on the main thread. The results are the same.</summary>
    public bool UsesWorkers { get; set; } = true;

    /// <summary>Runs the job on all rows of the query and returns when it is done.</summary>
    public void Parallel<TJob>(Query query, in TJob job) where TJob : struct, IJob
    {
        if (IsParallel)
            throw new InvalidOperationException("A job can't start another one.");
        IsParallel = true;
        BeginRows();
        try
        {
            JobRun<TJob>.Instance.Run(this, query, job, UsesWorkers && JobWorkers.Count > 1 ? FewestChunks : int.MaxValue);
        }
        finally
        {
            EndRows();
            IsParallel = false;
        }
    }

    /// <summary>Reserves a position in the order of recorded commands for each part of a job, and returns the first of them.</summary>
    internal long NextOrder(int parts = 1) => (order += parts) - parts;
}
