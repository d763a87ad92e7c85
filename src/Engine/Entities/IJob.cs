namespace Engine.Entities;

/// Work on the rows of a query, chunk by chunk, on several threads at once. It writes these rows alone, and reads what nobody
/// writes meanwhile. What it records in a command buffer is played back as if one thread had done all.
public interface IJob
{
    void Execute(in Rows rows);
}
