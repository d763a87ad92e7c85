using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class UserGameSettingControl : UserSettingPart<UserSettingGame>
{
    public UserSettingBool GetPacifistMode() => newSetting.pacifistMode;

    /// <summary>Asks the server to change the peaceful mode. If it refuses, the setting goes back.</summary>
    public async Task PreviewPacifistMode(UserSettingBool enable)
    {
        if (newSetting.pacifistMode == enable)
            return;
        newSetting.pacifistMode = enable;
        var answer = await NetCmd.SetHostileRelationPeacefulState(new PeacefulStateReq
            { PeacefulState = enable == UserSettingBool.Enable });
        if (answer.IsOk())
            TellPlayer();
        else
            newSetting.pacifistMode = setting.pacifistMode;
    }

    /// <summary>Applies the peaceful mode to the player's character.</summary>
    internal void TellPlayer() =>
        PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.TogglePeaceSetting(newSetting.pacifistMode == UserSettingBool.Enable);

    public void ApplyPacifistMode() => setting.pacifistMode = newSetting.pacifistMode;

    public override void Apply() => ApplyPacifistMode();

    protected override UserSettingGame Copy(UserSettingGame part) => part with { };
}
