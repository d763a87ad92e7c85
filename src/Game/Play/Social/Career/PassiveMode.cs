using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>Switches the passive mode, in which players neither harm others nor are harmed by them.</summary>
static class PassiveMode
{
    /// <summary>Returns the text of the button that changes the mode.</summary>
    public static string Offer(WantedStatusData status) => status.PassiveMode ? "#关闭被动模式" : "#开启被动模式";

    public static bool IsPossible(WantedStatusData status) => status.PassiveMode || status.WantedStatusLevel == 0;

    /// <summary>Asks the server to change the mode. The buttons change when it agrees.</summary>
    public static async Task Switch(WantedStatusData status)
    {
        var left = (long)status.PassiveModeCdEndTime - DayTimeManager.GetServerTimeSeconds();
        if (status.PassiveMode)
            await NetCmd.ChangePassiveMode(new ChangePassiveModeReq { Active = false });
        else if (!IsPossible(status))
            MuiUtil.Refuse("#当前状态无法开启被动模式");
        else if (left >= 1)
            MuiUtil.Refuse(Phrase.Of("此功能尚在冷却中，剩余{0}分钟", (left + 59) / 60));
        else if ((await NetCmd.ChangePassiveMode(new ChangePassiveModeReq { Active = true })).IsOk())
            MuiUtil.ShowNotification("#被动模式已开启", true);
    }
}
