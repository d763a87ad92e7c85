using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// Offers a failed mission again for some seconds. It begins where the player is: at its ring, or anywhere for missions that were offered
/// by phone.
/// </summary>
static class MissionAgain
{
    /// <summary>
    /// Seconds for which the offer stands. Only counts while the player is in the city and has control, which he lacks for a while after an
    /// arrest.
    /// </summary>
    const float Seconds = 15;

    /// <summary>Distance of the offer in metres, which determines its key: after that of a ring, and before all other things.</summary>
    const float Away = 0.1f;

    /// <summary>Number of the latest offer. The loop of an earlier one stops.</summary>
    static int offer;

    /// <summary>Id of the visible hint; -1 if none.</summary>
    static int hint = -1;

    internal static async Task Offer(int mission)
    {
        Withdraw();
        var own = offer;
        for (var left = Seconds; left > 0 && own == offer; await Frame.Next())
            if (InputManager.IsOff || SceneManager.UniverseType != SceneTypeEnumProto.City)
                Hide();
            else
            {
                left -= Time.Delta;
                if (hint < 0)
                    hint = MuiUtil.AddInteractTip("#Mission_Again", "UI/Signs/flag.sign", () => Begin(mission).Forget(), static () => Away);
            }
        if (own == offer)
            Withdraw();
    }

    /// <summary>Begins a mission that can start anywhere, and plays its cut scenes.</summary>
    internal static async Task Begin(int mission)
    {
        Withdraw();
        if (!(await NetCmd.AcceptMission(new AcceptMissionReq { MainMissionId = mission })).IsOk())
            return;
        LookAfterMove().Forget();
        await MissionManager.displayHandler.ShowLocalCutscenes();
    }

    /// <summary>
    /// Turns the camera to the first goal at the end of the loading screen, if the player was moved to the mission's ring. It would face
    /// north otherwise.
    /// </summary>
    static async Task LookAfterMove()
    {
        const float departure = 0.5f;
        const double longest = 60;
        await Frame.Delay(departure);
        var wasMoved = InputManager.IsOff;
        for (var begin = Time.Now; InputManager.IsOff; await Frame.Next())
            if (Time.Now - begin > longest)
                return;
        if (wasMoved)
            MissionDisplayHandle.LookAtGoal();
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
