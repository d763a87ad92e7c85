namespace Veyra.Stage.Entities;

/// Keeps what a message says. It holds on to nothing of the message itself, which is used again after the frame.
public interface IMirrors<in TMessage>
{
    void InitData(TMessage? message);

    /// What the message hasn't got stays.
    void UpdateData(TMessage? message);
}
