namespace Veyra.Base.Interface;

/// <summary>
/// Handles dragging for an element. If items can be dragged from it, it also implements <see cref="IPickSource"/>; if they can be dropped
/// on it, <see cref="IPickTarget"/>.
/// </summary>
public interface IPickInstance
{
    PickItemType PickItemType { get; }

    /// <summary>Number of topmost elements among which this element must be to be found under the mouse, or 0 for no limit.</summary>
    int MaxCoveredUiCount { get; set; }

    void Dispose();
}
