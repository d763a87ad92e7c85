/*
 * Shows the window's mode and size in two dropdowns filled from the graphics settings. A choice is
 * previewed, cached and saved at once, in that order.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>
/// The settings page for the screen mode and the resolution.
/// </summary>
public sealed class SettingGraphicPanel : UIPanel<SettingGraphicView>
{
    public override bool GoBack() => false;

    static UserGraphicsSettingControl Settings => UserSettingManager.GraphicsControl;

    protected override Task OnOpen()
    {
        // Comes first, so that the getters below read the state this call leaves.
        Settings.ApplyWhenLoad();
        if (UserSettingConfig.GraphicsConfig.TryGetValue(SettingType.ScreenMode, out var row))
            View.screenModeDropdown.SetOptionList(row.options, (int)Settings.GetScreenMode());
        // A window resized by hand may have a size that isn't in the list, so pass its size as the title.
        View.resolutionDropdown.SetOptionList([.. Settings.Resolutions.Select(Write)], Settings.GetResolutionIndex(),
            Write(Settings.GetResolution()));
        View.screenModeDropdown.onChange += static index =>
        {
            Settings.PreviewScreenMode((UserSettingScreenMode)index);
            Settings.CacheScreenMode();
            UserSettingManager.Save();
        };
        // The index counts in Settings.Resolutions, so the list above must keep that order and
        // leave out no entry.
        View.resolutionDropdown.onChange += static index =>
        {
            Settings.PreviewResolution(index);
            Settings.CacheResolution();
            UserSettingManager.Save();
        };
        return Task.CompletedTask;
    }

    static string Write(UserSettingResolution size) => $"{size.width} x {size.height}";
}
