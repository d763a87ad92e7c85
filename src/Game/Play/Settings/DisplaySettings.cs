using Engine.Platform;

namespace Veyra.Play.Settings;

/// <summary>The window's size and full-screen mode, which are stored.</summary>
public static class DisplaySettings
{
    const string FullScreen = "FullScreen", Width = "ResolutionWidth", Height = "ResolutionHeight";

    public static bool IsFullScreen
    {
        get => Window.Main?.Mode == ScreenMode.Borderless;
        set
        {
            if (Window.Main != null)
                Window.Main.Mode = value ? ScreenMode.Borderless : ScreenMode.Window;
            Preferences.SetInt(FullScreen, value ? 1 : 0);
            Preferences.Save();
        }
    }

    public static (int Width, int Height) Resolution
    {
        get => Window.Main is { } window ? ((int)window.Size.X, (int)window.Size.Y) : default;
        set
        {
            Window.Main?.SetResolution(value.Width, value.Height);
            Preferences.SetInt(Width, value.Width);
            Preferences.SetInt(Height, value.Height);
            Preferences.Save();
        }
    }

    /// <summary>Returns the sizes that fit on the screen, and the screen's own size.</summary>
    public static (int Width, int Height)[] Fitting(params (int Width, int Height)[] sizes)
    {
        if (Window.Main?.ScreenSize is not { Width: < int.MaxValue } screen)
            return sizes;
        return [.. sizes.Where(size => size.Width <= screen.Width && size.Height <= screen.Height).Union([screen])];
    }

    /// <summary>
    /// Restores the stored size, limited to the screen's, and the stored mode. Without stored values, the window stays as it is.
    /// </summary>
    public static void Restore()
    {
        if (Window.Main is not { } window)
            return;
        if (Preferences.GetInt(Width, 0) is > 0 and var width && Preferences.GetInt(Height, 0) is > 0 and var height)
            window.SetResolution(Math.Min(width, window.ScreenSize.Width), Math.Min(height, window.ScreenSize.Height));
        if (Preferences.GetInt(FullScreen, 0) == 1)
            window.Mode = ScreenMode.Borderless;
    }
}
