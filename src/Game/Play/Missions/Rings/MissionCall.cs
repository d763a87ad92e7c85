using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Somebody rings the player up with a mission. Y begins it at once; after a no, or no answer, it waits at its ring.</summary>
static class MissionCall
{
    /// Seconds, less than the server waits for an answer.
    const int Patience = 45;

    internal static async Task Offer(int number)
    {
        if (await EditorConfigManager.LoadConfig<MainMission>($"Mission{number}") is not { } mission || WorldMissionManager.IsInWorldMission)
            return;
        MuiUtil.ShowLittlePopConfirm(new LittlePopInfo
        {
            title = ConfigLoader.ContactMap.GetValueOrDefault(mission.callerID)?.name,
            content = mission.missionProperties.missionDescription,
            tip = "#Mission_CallKeys",
            validTimeStamp = DayTimeManager.GetServerTimeSeconds() + Patience,
            okCallback = () => MissionAgain.Begin(number).Forget(),
        });
    }
}
