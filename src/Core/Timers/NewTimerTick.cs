namespace Core;

/// <summary>Runs actions in the next update. Actions that are added during an update run in the one after it.</summary>
public sealed class NewTimerTick
{
    readonly RingList<Action> nextFrame = new(8);

    /// <summary>Adds an action. Returns false if the queue had to grow; the action is added in any case.</summary>
    public bool NextFrame(Action func) => nextFrame.Set(func);

    public void Update()
    {
        for (var count = nextFrame.Count(); count > 0; count--)
            nextFrame.Get()?.Invoke();
    }
}
