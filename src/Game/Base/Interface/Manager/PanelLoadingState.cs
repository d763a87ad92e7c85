namespace Veyra.Base.Interface;

/// <summary>State of a panel that is being opened. Further requests to open the same panel wait for it.</summary>
sealed class PanelLoadingState
{
    /// <summary>Whether the panel was closed in the meantime. Opening it then ends without a panel.</summary>
    internal bool pendingClose;

    internal readonly TaskCompletionSource<UIPanel?> loadingTask = new();
}
