using System.Runtime.CompilerServices;

namespace Core;

public static class TaskExtensions
{
    /// <summary>
    /// Raised when a task that nobody awaits has failed, with the exception and the place that started it. Can be raised on any thread.
    /// </summary>
    public static event Action<Exception, string>? Failed;

    /// <summary>Lets a task run without awaiting it. If it fails, the exception is logged with the calling place.</summary>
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
