namespace Veyra.Base.Interface;

/// <summary>An element on which items can be dropped. All positions are those of the mouse on the canvas.</summary>
public interface IPickTarget
{
    void OnPickEnter(IPickSource source, Vector2 pos);

    void OnPickStay(IPickSource source, Vector2 pos);

    void OnPickLeave(IPickSource source, Vector2 pos);

    /// <summary>Called when an item is dropped. Returns false if it isn't accepted.</summary>
    bool OnPickDrop(IPickSource source, Vector2 pos);
}
