namespace Veyra.Base.Interface;

/// An opening of a panel that is under way. Who asks for the same panel meanwhile waits for it.
sealed class PanelLoadingState
{
    /// A close has come meanwhile: the opening ends without a panel.
    internal bool pendingClose;

    internal readonly TaskCompletionSource<UIPanel?> loadingTask = new();
}
