using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

public sealed class UserGameSettingControl : UserSettingPart<UserSettingGame>
{
    public UserSettingBool GetPacifistMode() => newSetting.pacifistMode;

    /// <summary>
    /// Asks the server to change the peaceful mode. If it refuses, the setting goes back. At the title, the server is asked when the player
    /// enters the city.
    /// </summary>
    public async Task PreviewPacifistMode(UserSettingBool enable)
    {
        if (newSetting.pacifistMode == enable)
            return;
        newSetting.pacifistMode = enable;
        if (NetManager.CheckIsLogin() || await TellServer())
            TellPlayer();
        else
            newSetting.pacifistMode = setting.pacifistMode;
    }

    /// <summary>
    /// Applies the peaceful mode to a player who enters a scene. The server is told as well, because it remembers the mode of each role,
    /// and this device has one for all. If it refuses, the mode is off.
    /// </summary>
    internal async Task Enter()
    {
        TellPlayer();
        if (!NetManager.IsConnected || await TellServer() || !NetManager.IsConnected)
            return;
        newSetting.pacifistMode = setting.pacifistMode = UserSettingBool.Disable;
        TellPlayer();
    }

    async Task<bool> TellServer() => (await NetCmd.SetHostileRelationPeacefulState(new PeacefulStateReq
        { PeacefulState = newSetting.pacifistMode == UserSettingBool.Enable })).IsOk();

    void TellPlayer() =>
        PlayerManager.Controller.Alive()?.GetComp<CombatComp>()?.TogglePeaceSetting(newSetting.pacifistMode == UserSettingBool.Enable);

    public void ApplyPacifistMode() => setting.pacifistMode = newSetting.pacifistMode;

    public override void Apply() => ApplyPacifistMode();

    protected override UserSettingGame Copy(UserSettingGame part) => part with { };
}
