namespace Engine.Input;

/// <summary>Sets how the mouse pointer behaves. The window applies it in the next frame.</summary>
public static class Cursor
{
    public static CursorLock Lock { get; set; }

    public static bool IsVisible { get; set; } = true;
}
