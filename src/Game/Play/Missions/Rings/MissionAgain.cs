using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// Who has failed may begin again on the spot, for some seconds: he stands in the ring then. Who was called goes on where he was.
static class MissionAgain
{
    /// Only those in which his keys work: after an arrest he is first brought to the station.
    const float Seconds = 15;

    static int hint = -1;

    internal static async Task Offer(int mission)
    {
        Withdraw();
        var own = hint = MuiUtil.AddInteractTip("#Mission_Again", "UI/Signs/flag.sign", () => Begin(mission).Forget(), static () => 0);
        for (var left = Seconds; left > 0 && own == hint; left -= InputManager.IsOff ? 0 : Time.Delta)
            await Frame.Next();
        if (own == hint)
            Withdraw();
    }

    static async Task Begin(int mission)
    {
        Withdraw();
        if ((await NetCmd.AcceptMission(new AcceptMissionReq { MainMissionId = mission })).IsOk())
            await MissionManager.displayHandler.ShowLocalCutscenes();
    }

    static void Withdraw()
    {
        if (hint > 0)
            MuiUtil.ClearClientInteractTip(hint);
        hint = -1;
    }
}
