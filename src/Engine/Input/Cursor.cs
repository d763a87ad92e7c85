namespace Engine.Input;

/// How the mouse pointer behaves. The window takes it over in the next frame.
public static class Cursor
{
    public static CursorLock Lock { get; set; }

    public static bool IsVisible { get; set; } = true;
}
