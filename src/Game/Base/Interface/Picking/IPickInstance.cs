namespace Veyra.Base.Interface;

/// <summary>
/// Handles dragging for an element. If items can be dragged from it, it also implements <see cref="IPickSource"/>; if they can be dropped
/// on it, <see cref="IPickTarget"/>.
/// </summary>
public interface IPickInstance
{
    PickItemType PickItemType { get; }

    /// <summary>The element is only found under the mouse if it is among this many topmost elements there. 0 means no limit.</summary>
    int MaxCoveredUiCount { get; set; }

    void Dispose();
}
