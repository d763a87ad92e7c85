/*
 * Offers the peace mode and the language, both filled from the current state when the page opens.
 * A language choice goes straight to a helper. A change of the peace mode may be refused, so
 * `OnPacifistModeChange` ends by setting the dropdown to what the setting really is.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UserSettings;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// Whether the player keeps the peace.
public sealed class SettingGamePanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingGame;

    public override Type ViewType => typeof(SettingGameView);

    static UserGameSettingControl Settings => UserSettingManager.GameControl;

    protected override Task OnOpen()
    {
        var view = (SettingGameView)_baseView!;
        if (UserSettingConfig.GameConfig.TryGetValue(SettingType.PacifistMode, out var row))
            view.pacifistDropdown.SetOptionList(row.options, (int)Settings.GetPacifistMode());
        // The dropdown is handed over because the static handler has to set it again afterwards.
        view.pacifistDropdown.onChange += index => OnPacifistModeChange(view.pacifistDropdown, (UserSettingBool)index).Forget();
        view.languageDropdown.SetOptionList(SettingUICreateHelper.Languages, (int)Localization.LocalizationManager.CurLanguage);
        view.languageDropdown.onChange += SettingUICreateHelper.OnLanguageChange;
        return Task.CompletedTask;
    }

    /// Who has enemies can't hide behind it, and the server may refuse it too.
    static async Task OnPacifistModeChange(MDropdown dropdown, UserSettingBool mode)
    {
        // Blocked only if the value really changes and there is at least one enemy. Without a
        // living controller or a `CombatComp` the count is null, `null > 0` is false, and the
        // change goes ahead.
        if (mode != Settings.GetPacifistMode() && PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.EnemyEntities.Count > 0)
            PopupManager.Show(new PopupInfoResult("#CAN_CONFIG_ONLY_IN_PEACE", PopupManager.Hide));
        else
        {
            await Settings.PreviewPacifistMode(mode);
            Settings.ApplyPacifistMode();
            UserSettingManager.Save();
        }
        // Read anew, not taken from `mode`: after a refusal the two differ, and the dropdown jumps
        // back to the old choice.
        dropdown.SetOption((int)Settings.GetPacifistMode());
    }
}
