using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>The name of a match, above the ring at its entrance.</summary>
public sealed class MissionEntryWidget : UIWidget<MissionEntryWidgetView>
{
    public void SetMissionData(int dungeonEntranceId)
    {
        if (!ConfigLoader.DungeonEntranceMap.TryGetValue(dungeonEntranceId, out var entrance))
            return;
        View.missionNameLabelPro.value = entrance.gameTitle;
        View.missionTypeLabelPro.value = entrance.gameType;
        View.missionTypeLabelPro.IsShown = entrance.gameType != entrance.gameTitle;
    }
}
