using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>An entrance in the list beside the map.</summary>
public sealed class ModeMapListWidget : UIWidget<ModeMapListWidgetView>
{
    public int MapId { get; private set; }

    public void SetModeInfo(int mapId, Action<int> choose)
    {
        MapId = mapId;
        View.nameLabel.text = ConfigLoader.DungeonEntranceMap[mapId].gameTitle;
        View.selectionButton.onClick = () => choose(mapId);
    }

    public void ToggleSelectedStyle(bool selected) => View.selectionButton.selected = selected;
}
