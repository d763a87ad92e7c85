namespace Engine.Interface;

/// Takes keys, finished text and text that is being composed.
public interface ITyped
{
    void Type(in Input.InputEvent input);
}
