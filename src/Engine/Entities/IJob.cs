namespace Engine.Entities;

/// <summary>
/// Work on the rows of a query that runs on several threads, one chunk at a time. A job may write only its own rows, and read only data
/// that no other thread writes. Changes recorded in a command buffer are applied in the same order as on one thread.
/// </summary>
public interface IJob
{
    void Execute(in Rows rows);
}
