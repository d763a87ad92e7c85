/*
 * Shows an entrance's name and picture and passes its id to the given callback on a click; the id
 * must exist in the entrance table.
 */
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>An entrance in the list beside the map.</summary>
public sealed class ModeMapListWidget : UIWidget<ModeMapListWidgetView>
{
    public int MapId { get; private set; }

    public void SetModeInfo(int mapId, Action<int> choose)
    {
        MapId = mapId;
        var row = ConfigLoader.DungeonEntranceMap[mapId];
        View.nameLabel.text = row.gameTitle;
        MuiUtil.ShowPicture(View.modeImage, row.legendIcon).Forget();
        View.selectionButton.onClick = () => choose(mapId);
    }

    /// <summary>
    /// A click doesn't mark the entry by itself; the caller sets the selection.
    /// </summary>
    public void ToggleSelectedStyle(bool selected) => View.selectionButton.selected = selected;
}
