using Engine.Assets;

namespace Engine;

/// <summary>Creates an instance of a template over several frames.</summary>
public sealed class Instantiation
{
    /// <summary>Seconds of each frame that all instantiations together may use.</summary>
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

    /// <summary>The instance. Null until it is finished, and if it failed or was cancelled.</summary>
    public SceneObject? Result => done.Task.IsCompleted ? done.Task.Result : null;

    /// <summary>Waits for the instance. It is null if the instantiation was cancelled or the parent was destroyed.</summary>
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

    /// <summary>Continues the work. Returns false if the time of this frame is used up.</summary>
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
