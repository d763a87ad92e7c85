using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class UserGameSettingControl : UserSettingPart<UserSettingGame>
{
    public UserSettingBool GetPacifistMode() => newSetting.pacifistMode;

    /// The server decides whether he may keep the peace.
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

    /// His body keeps the peace as he wants it.
    internal void TellPlayer() =>
        PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.TogglePeaceSetting(newSetting.pacifistMode == UserSettingBool.Enable);

    public void ApplyPacifistMode() => setting.pacifistMode = newSetting.pacifistMode;

    public override void Apply() => ApplyPacifistMode();

    protected override UserSettingGame Copy(UserSettingGame part) => part with { };
}
