namespace Veyra.Play.Offers;

/// A way past what plays. Escape takes it too.
public sealed class SkipPanel : UIPanel<SkipView>
{
    Action? skipCallback;

    public override bool GoBack()
    {
        skipCallback?.Invoke();
        return true;
    }

    /// The first one holds until the panel is cleared.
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
