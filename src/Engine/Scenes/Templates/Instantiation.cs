using Engine.Assets;

namespace Engine;

/// A copy of a template that is being made over several frames.
public sealed class Instantiation
{
    /// Seconds that all of them together may take of a frame.
    const double Share = 0.002;

    static readonly Queue<Instantiation> queue = [];
    static bool isRunning;

    readonly Template template;
    readonly TemplateCopy copy;
    readonly Transform? parent;
    readonly TaskCompletionSource<SceneObject?> done = new();

    internal Instantiation(Template template, TemplateCopy copy, Transform? parent)
    {
        this.template = template;
        this.copy = copy;
        this.parent = parent;
        queue.Enqueue(this);
        if (!isRunning)
            RunQueue().Forget();
    }

    public AssetStatus Status { get; private set; } = AssetStatus.Processing;

    public bool IsDone => Status != AssetStatus.Processing;

    /// Null until it is done, and when it failed or was cancelled.
    public SceneObject? Result => done.Task.IsCompleted ? done.Task.Result : null;

    /// Gives the copy; null when it was cancelled or its parent was destroyed meanwhile.
    public System.Runtime.CompilerServices.TaskAwaiter<SceneObject?> GetAwaiter() => done.Task.GetAwaiter();

    public void Cancel() => End(AssetStatus.None);

    static async Task RunQueue()
    {
        isRunning = true;
        while (queue.Count > 0)
        {
            await Frame.Next();
            var end = GameLoop.Current.ClockTime + Share;
            while (queue.TryPeek(out var first) && first.Work(end))
                queue.TryDequeue(out _);
        }
        isRunning = false;
    }

    /// False when the time is up before the copy is ready.
    bool Work(double end)
    {
        try
        {
            while (!IsDone)
                if (parent?.IsDestroyed == true)
                    End(AssetStatus.Failed);
                else if (GameLoop.Current.ClockTime > end)
                    return false;
                else if (!copy.MakeNext())
                    End(AssetStatus.Succeed);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"Copying {template.Address}");
            End(AssetStatus.Failed);
        }
        return true;
    }

    void End(AssetStatus status)
    {
        if (IsDone)
            return;
        Status = status;
        if (status == AssetStatus.Succeed)
            done.SetResult(copy.Finish());
        else
        {
            copy.Root?.DestroyNow();
            done.SetResult(null);
        }
    }
}
