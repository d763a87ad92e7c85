namespace Engine.Input;

public enum CursorLock
{
    Free,

    /// Stays inside the window.
    Confined,

    /// Stays in the middle and reports movement without end.
    Locked,
}
