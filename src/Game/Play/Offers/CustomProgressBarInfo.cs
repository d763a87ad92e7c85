namespace Veyra.Play.Offers;

/// <summary>A progress bar that follows an object in the world.</summary>
sealed class CustomProgressBarInfo(int serialID, Transform? followTransform, Vector2 offset,
    InteractiveProgressWidget interactiveProgressWidget)
{
    public readonly int serialID = serialID;
    public readonly InteractiveProgressWidget interactiveProgressWidget = interactiveProgressWidget;
    public Transform? followTransform = followTransform;

    /// <summary>Distance from the object on the screen, in canvas pixels.</summary>
    public Vector2 offset = offset;

    /// <summary>Called once when the bar is full or closed.</summary>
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
