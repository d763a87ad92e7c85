namespace Veyra.Play.Offers;

/// A bar that hangs on an object of the world.
sealed class CustomProgressBarInfo(int serialID, Transform? followTransform, Vector2 offset,
    InteractiveProgressWidget interactiveProgressWidget)
{
    public readonly int serialID = serialID;
    public readonly InteractiveProgressWidget interactiveProgressWidget = interactiveProgressWidget;
    public Transform? followTransform = followTransform;

    /// From the object on the screen, in units of the canvas.
    public Vector2 offset = offset;

    /// Told once, when the bar is full or closed.
    public Action? processBarEndCallback;

    public void End()
    {
        var callback = processBarEndCallback;
        processBarEndCallback = null;
        callback?.Invoke();
    }

    public void Clear()
    {
        var root = interactiveProgressWidget.RootElement;
        interactiveProgressWidget.Clear();
        root?.Parent?.Remove(root);
    }
}
