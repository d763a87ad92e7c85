using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>The name of a game, over the ring where it begins.</summary>
public sealed class MissionEntryWidget : UIWidget<MissionEntryWidgetView>
{
    public void SetMissionData(int dungeonEntranceId)
    {
        if (!ConfigLoader.DungeonEntranceMap.TryGetValue(dungeonEntranceId, out var entrance))
            return;
        View.missionNameLabelPro.value = entrance.gameTitle;
        View.missionTypeLabelPro.value = entrance.gameType;
    }
}
