using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// Who has failed may begin again on the spot, for some seconds: he stands in the ring then. Who was called goes on where he was.
static class MissionAgain
{
    /// Only those in which his keys work: after an arrest he is first brought to the station.
    const float Seconds = 15;

    /// Each offer has a number, so that an old one doesn't go on in the next.
    static int offer, hint = -1;

    internal static async Task Offer(int mission)
    {
        Withdraw();
        var own = offer;
        for (var left = Seconds; left > 0 && own == offer; await Frame.Next())
            if (InputManager.IsOff)
                Hide();
            else
            {
                left -= Time.Delta;
                if (hint < 0)
                    hint = MuiUtil.AddInteractTip("#Mission_Again", "UI/Signs/flag.sign", () => Begin(mission).Forget(), static () => 0);
            }
        if (own == offer)
            Withdraw();
    }

    /// <summary>Asks for a mission that can begin wherever the player is, and shows its films.</summary>
    internal static async Task Begin(int mission)
    {
        Withdraw();
        if (!(await NetCmd.AcceptMission(new AcceptMissionReq { MainMissionId = mission })).IsOk())
            return;
        LookAtGoal().Forget();
        await MissionManager.displayHandler.ShowLocalCutscenes();
    }

    /// <summary>Turns the view to the first goal once the player stands at the ring again. Whoever is taken there looks north at first.
    /// </summary>
    static async Task LookAtGoal()
    {
        const float departure = 0.5f;
        const double longest = 60;
        await Frame.Delay(departure);
        for (var begin = Time.Now; InputManager.IsOff || MapManager.GoalPlace == null; await Frame.Next())
            if (Time.Now - begin > longest)
                return;
        CameraControlBridge.TurnTo(MapManager.GoalPlace.Value);
    }

    static void Withdraw()
    {
        offer++;
        Hide();
    }

    static void Hide()
    {
        if (hint >= 0)
            MuiUtil.ClearClientInteractTip(hint);
        hint = -1;
    }
}
