using System.Runtime.CompilerServices;

namespace Engine;

public static class TaskExtensions
{
    /// For a task that nobody awaits: its fault is logged with the place that let it go.
    public static void Forget(this Task task, [CallerMemberName] string place = "", [CallerFilePath] string file = "") =>
        _ = Observe(task, place, file);

    public static void Forget(this ValueTask task, [CallerMemberName] string place = "", [CallerFilePath] string file = "")
    {
        if (task.IsCompletedSuccessfully)
            task.GetAwaiter().GetResult();
        else
            _ = Observe(task.AsTask(), place, file);
    }

    static async Task Observe(Task task, string place, string file)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{Path.GetFileNameWithoutExtension(file)}.{place}");
        }
    }
}
