namespace Engine.Interface;

/// <summary>Implemented by elements that receive keys, entered text and text that is being composed.</summary>
public interface ITyped
{
    /// <summary>True if there is neither text nor text being composed.</summary>
    bool IsEmpty { get; }

    void Type(in Input.InputEvent input);
}
