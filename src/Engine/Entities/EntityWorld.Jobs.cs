namespace Engine.Entities;

public partial class EntityWorld
{
    /// With less the workers save too little for the risk that the machine takes a core away from one of them.
    const int FewestChunks = 8;

    long order = 1;

    /// Off: all jobs run on the main thread, with the same results.
    public bool UsesWorkers { get; set; } = true;

    /// Runs the job on all rows of the query, and returns when it is done.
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

    /// Places in the order of recording, for so many parts that may run at once.
    internal long NextOrder(int parts = 1) => (order += parts) - parts;
}
