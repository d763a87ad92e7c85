using System.Runtime.CompilerServices;

namespace Core;

public static class TaskExtensions
{
    /// A task that nobody awaits has ended in this fault, at this place. Any thread.
    public static event Action<Exception, string>? Failed;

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

    public static void Forget<T>(this ValueTask<T> task, [CallerMemberName] string place = "", [CallerFilePath] string file = "")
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
            var where = $"{Path.GetFileNameWithoutExtension(file)}.{place}";
            Log.Exception(exception, where);
            Failed?.Invoke(exception, where);
        }
    }
}
