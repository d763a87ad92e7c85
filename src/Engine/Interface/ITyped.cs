namespace Engine.Interface;

/// Takes keys, finished text and text that is being composed.
public interface ITyped
{
    /// Nothing is written there, and nothing is being composed.
    bool IsEmpty { get; }

    void Type(in Input.InputEvent input);
}
