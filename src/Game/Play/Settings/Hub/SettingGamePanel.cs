/*
 * Fills the dropdowns for the peaceful mode and the language and reacts to their changes. A
 * language choice goes straight to SettingUICreateHelper, while a change of the peaceful mode has
 * to pass a check for enemies and a call that is awaited.
 */
using Engine.Interface;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>The settings page for the peaceful mode and the language.</summary>
public sealed class SettingGamePanel : UIPanel<SettingGameView>
{
    public override bool GoBack() => false;

    static UserGameSettingControl Settings => UserSettingManager.GameControl;

    protected override Task OnOpen()
    {
        if (UserSettingConfig.GameConfig.TryGetValue(SettingType.PacifistMode, out var row))
            View.pacifistDropdown.SetOptionList(row.options, (int)Settings.GetPacifistMode());
        View.pacifistDropdown.onChange += index => OnPacifistModeChange(View.pacifistDropdown, (UserSettingBool)index).Forget();
        View.languageDropdown.SetOptionList(SettingUICreateHelper.Languages, SettingUICreateHelper.Chosen);
        View.languageDropdown.onChange += SettingUICreateHelper.OnLanguageChange;
        return Task.CompletedTask;
    }

    /// <summary>Changes the peaceful mode. It can't be changed while the player has enemies, and the server may refuse it.</summary>
    internal static async Task OnPacifistModeChange(MDropdown dropdown, UserSettingBool mode)
    {
        // Choosing the current mode again skips the refusal. Without a living player or a combat
        // component, the count is null, the comparison is false and the change goes ahead.
        if (mode != Settings.GetPacifistMode() && PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.EnemyEntities.Count > 0)
            PopupManager.Show(new PopupInfoResult("#CAN_CONFIG_ONLY_IN_PEACE", PopupManager.Hide));
        else
        {
            await Settings.PreviewPacifistMode(mode);
            Settings.ApplyPacifistMode();
            UserSettingManager.Save();
        }
        // The dropdown already shows what was clicked, so it is set to the mode that really
        // applies, whichever branch ran.
        dropdown.SetOption((int)Settings.GetPacifistMode());
    }
}
