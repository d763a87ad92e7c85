namespace Veyra.Base.Interface;

/// Places are those of the mouse on the canvas.
public interface IPickTarget
{
    void OnPickEnter(IPickSource source, Vector2 pos);

    void OnPickStay(IPickSource source, Vector2 pos);

    void OnPickLeave(IPickSource source, Vector2 pos);

    /// False when it doesn't take it.
    bool OnPickDrop(IPickSource source, Vector2 pos);
}
