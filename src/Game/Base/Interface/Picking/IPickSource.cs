namespace Veyra.Base.Interface;

/// Places are those of the mouse on the canvas.
public interface IPickSource
{
    /// False keeps it where it is.
    bool OnPickStart(Vector2 pos);

    void OnPicking(IPickTarget? target, Vector2 pos);

    void OnPickDrop(IPickTarget target, Vector2 pos);

    void OnPickCancel();

    /// Put down on itself.
    void OnClickSelf();
}
