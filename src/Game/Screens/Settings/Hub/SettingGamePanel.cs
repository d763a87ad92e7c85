using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UserSettings;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// Whether the player keeps the peace.
[StandIn("the enemies of the player, who keep him from changing it")]
public sealed class SettingGamePanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingGame;

    public override Type ViewType => typeof(SettingGameView);

    protected override Task OnOpen()
    {
        var view = (SettingGameView)_baseView!;
        if (UserSettingConfig.GameConfig.TryGetValue(SettingType.PacifistMode, out var row))
            view.pacifistDropdown.SetOptionList(row.options, (int)UserSettingManager.GameControl.GetPacifistMode());
        view.pacifistDropdown.onChange += index => OnPacifistModeChange((UserSettingBool)index).Forget();
        view.languageDropdown.SetOptionList(SettingUICreateHelper.Languages, (int)Localization.LocalizationManager.CurLanguage);
        view.languageDropdown.onChange += SettingUICreateHelper.OnLanguageChange;
        return Task.CompletedTask;
    }

    static async Task OnPacifistModeChange(UserSettingBool mode)
    {
        await UserSettingManager.GameControl.PreviewPacifistMode(mode);
        UserSettingManager.GameControl.ApplyPacifistMode();
        UserSettingManager.Save();
    }
}
