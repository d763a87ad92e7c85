using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// What a mission has still to show. A part goes when it has been shown; only the goal stays while it holds.
public sealed class MissionDisplayData
{
    public uint missionUniqueId;
    public MissionDisplayMain? mainData;
    public MissionDisplaySub? subData;
    public MissionDisplayDialog? dialogData;
    public MissionDisplayTip? tipData;
    public MissionDisplayMessage? messageData;
    public MissionDisplayStart? startData;
    public MissionDisplayEnd? endData;
    public MissionDisplayRaceStart? raceStartData;
    public MissionDisplayEnd? settleData;

    public readonly MissionGoalData goalData = new();

    /// Its end was a failure.
    public bool hasFailed;

    /// The goal that he reads now.
    public string? goalTip;

    /// Films that he sees before it begins.
    public readonly List<int> localCutsceneDatas = [];

    public void UpdateLocalCutsceneData(int[] ids) => localCutsceneDatas.AddRange(ids);

    public void Clear()
    {
        missionUniqueId = 0;
        hasFailed = false;
        (mainData, subData, dialogData, tipData, messageData) = (null, null, null, null, null);
        (startData, endData, raceStartData, settleData, goalTip) = (null, null, null, null, null);
        localCutsceneDatas.Clear();
        goalData.Clear();
    }
}
