namespace Veyra.Base.Interface;

/// <summary>An element from which items can be dragged. All positions are those of the mouse on the canvas.</summary>
public interface IPickSource
{
    /// <summary>Called when dragging starts. Returns false to prevent it.</summary>
    bool OnPickStart(Vector2 pos);

    void OnPicking(IPickTarget? target, Vector2 pos);

    void OnPickDrop(IPickTarget target, Vector2 pos);

    void OnPickCancel();

    /// <summary>Called when the item is dropped on its own element.</summary>
    void OnClickSelf();
}
