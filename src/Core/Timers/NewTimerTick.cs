namespace Core;

/// Actions for the next update. What they queue waits for the one after.
public sealed class NewTimerTick
{
    readonly RingList<Action> nextFrame = new(8);

    /// False when the queue had to grow; the action is kept all the same.
    public bool NextFrame(Action func) => nextFrame.Set(func);

    public void Update()
    {
        for (var count = nextFrame.Count(); count > 0; count--)
            nextFrame.Get()?.Invoke();
    }
}
