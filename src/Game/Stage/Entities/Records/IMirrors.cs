namespace Veyra.Stage.Entities;

/// <summary>Stores the content of a message. The message object itself must not be kept, because it is reused after the frame.</summary>
public interface IMirrors<in TMessage>
{
    void InitData(TMessage? message);

    /// <summary>Updates the data. Values that are missing in the message stay unchanged.</summary>
    void UpdateData(TMessage? message);
}
