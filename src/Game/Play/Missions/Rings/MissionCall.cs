using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>A phone call that offers a mission. The player can begin it at once; otherwise it waits at its ring.</summary>
static class MissionCall
{
    /// <summary>Seconds for which the offer stands. The server waits a little longer for the answer.</summary>
    const int Patience = 45;

    internal static async Task Offer(int number)
    {
        if (await EditorConfigManager.LoadConfig<MainMission>($"Mission{number}") is not { } mission
            || WorldMissionManager.IsInWorldMission)
            return;
        var end = DayTimeManager.GetServerTimeSeconds() + Patience;
        if (!await Question.Turn(Patience) || WorldMissionManager.IsInWorldMission)
            return;
        MuiUtil.ShowLittlePopConfirm(new LittlePopInfo
        {
            title = ConfigLoader.ContactMap.GetValueOrDefault(mission.callerID)?.name,
            content = mission.missionProperties.missionDescription,
            tip = "#Mission_CallKeys",
            validTimeStamp = end,
            okCallback = () => MissionAgain.Begin(number).Forget(),
        });
    }
}
