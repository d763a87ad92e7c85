/*
 * Keeps the peaceful mode, which needs the server's consent: a change is noted in _newSetting,
 * sent to the server, and then either passed on to the player's CombatComp or set back to the
 * value in _setting.
 */
using Engine;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UserSettings;

public sealed class UserGameSettingControl : UserSettingPart<UserSettingGame>
{
    public UserSettingBool GetPacifistMode() => _newSetting.pacifistMode;

    /// The server decides whether he may keep the peace.
    public async Task PreviewPacifistMode(UserSettingBool enable)
    {
        if (_newSetting.pacifistMode == enable)
            return;
        // Noted before the wait, so a second call with the same value meanwhile ends at the check
        // above and doesn't ask the server twice.
        _newSetting.pacifistMode = enable;
        var answer = await NetCmd.SetHostileRelationPeacefulState(new PeacefulStateReq { PeacefulState = enable == UserSettingBool.Enable });
        if (answer.IsOk())
            PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.TogglePeaceSetting(enable == UserSettingBool.Enable);
        else
            _newSetting.pacifistMode = _setting.pacifistMode;
    }

    public void ApplyPacifistMode() => _setting.pacifistMode = _newSetting.pacifistMode;

    public override void Apply() => ApplyPacifistMode();

    protected override UserSettingGame Copy(UserSettingGame part) => part with { };
}
