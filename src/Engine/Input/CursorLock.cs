namespace Engine.Input;

public enum CursorLock
{
    Free,

    /// <summary>The pointer can't leave the window.</summary>
    Confined,

    /// <summary>The pointer is fixed, and movements are reported without limit.</summary>
    Locked,
}
