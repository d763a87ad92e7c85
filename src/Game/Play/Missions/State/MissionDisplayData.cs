using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Messages of a mission that haven't been shown yet. A message is removed when it is shown; only the goal stays.</summary>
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

    /// <summary>Whether the mission has failed.</summary>
    public bool hasFailed;

    /// <summary>Whether the server has sent the title, with which the mission begins.</summary>
    public bool hasTitle;

    /// <summary>The goal that is shown now.</summary>
    public string? goalTip;

    /// <summary>Ids of the cut scenes that play before the mission.</summary>
    public readonly List<int> localCutsceneDatas = [];

    public void UpdateLocalCutsceneData(int[] ids) => localCutsceneDatas.AddRange(ids);

    public void Clear()
    {
        missionUniqueId = 0;
        hasFailed = hasTitle = false;
        (mainData, subData, dialogData, tipData, messageData) = (null, null, null, null, null);
        (startData, endData, raceStartData, settleData, goalTip) = (null, null, null, null, null);
        localCutsceneDatas.Clear();
        goalData.Clear();
    }
}
