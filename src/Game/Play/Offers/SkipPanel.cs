namespace Veyra.Play.Offers;

/// <summary>Button that skips a cut scene. Escape does the same.</summary>
public sealed class SkipPanel : UIPanel<SkipView>
{
    Action? skipCallback;

    public override bool GoBack()
    {
        skipCallback?.Invoke();
        return true;
    }

    /// <summary>Sets the callback. Ignored if there is already one; it stays until the panel is cleared.</summary>
    public void RegisterSkipCallback(Action? callback)
    {
        if (callback == null || skipCallback != null)
            return;
        skipCallback = callback;
        View.skipButton.onClick += callback;
    }

    protected override Task OnHide()
    {
        View.skipButton.onClick -= skipCallback;
        return Task.CompletedTask;
    }

    protected override void OnClear() => skipCallback = null;
}
