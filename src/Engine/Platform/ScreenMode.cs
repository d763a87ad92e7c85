/*
 * Lists the values of Window.Mode; with FullScreen, SetResolution can pick a display mode.
 */
namespace Engine.Platform;

public enum ScreenMode { Window, Borderless, FullScreen }
