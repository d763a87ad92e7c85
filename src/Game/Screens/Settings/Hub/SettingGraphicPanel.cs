/*
 * Lets the player choose the screen mode and the resolution, and saves each choice at once.
 * `OnOpen` first has the loaded settings applied, then fills both dropdowns from them, and only
 * then attaches the handlers, which preview, cache and save in that order.
 */
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UserSettings;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

public sealed class SettingGraphicPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingGraphic;

    public override Type ViewType => typeof(SettingGraphicView);

    static UserGraphicsSettingControl Settings => UserSettingManager.GraphicsControl;

    protected override Task OnOpen()
    {
        var view = (SettingGraphicView)_baseView!;
        Settings.ApplyWhenLoad();
        if (UserSettingConfig.GraphicsConfig.TryGetValue(SettingType.ScreenMode, out var row))
            view.screenModeDropdown.SetOptionList(row.options, (int)Settings.GetScreenMode());
        // A window that was drawn larger by hand has none of the listed sizes.
        view.resolutionDropdown.SetOptionList([.. Settings.Resolutions.Select(Write)], Settings.GetResolutionIndex(), Write(Settings.GetResolution()));
        // The index is cast to the enum, so the configured options must follow the order of
        // `UserSettingScreenMode`.
        view.screenModeDropdown.onChange += static index =>
        {
            Settings.PreviewScreenMode((UserSettingScreenMode)index);
            Settings.CacheScreenMode();
            UserSettingManager.Save();
        };
        // This index is a place in `Settings.Resolutions`, from which the list was built in the
        // same order.
        view.resolutionDropdown.onChange += static index =>
        {
            Settings.PreviewResolution(index);
            Settings.CacheResolution();
            UserSettingManager.Save();
        };
        return Task.CompletedTask;
    }

    /// <summary>
    /// Writes 1920 and 1080 as `1920 x 1080`, for the listed sizes and the current one alike.
    /// </summary>
    static string Write(UserSettingResolution size) => $"{size.width} x {size.height}";
}
