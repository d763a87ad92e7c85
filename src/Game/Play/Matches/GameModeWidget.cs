/*
 * Ties a button on a map to a dungeon entrance from the configuration. SetModeInfo has to run
 * first: it fills the labels and the button and stores MapPos at scale 1. RefreshMapPosition then
 * multiplies that stored place by the scale it is given, so it can be called again whenever the
 * scale changes.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>An entrance of a match on the map.</summary>
public sealed class GameModeWidget : UIWidget<GameModeWidgetView>
{
    public int MapId { get; private set; }

    /// <summary>Place on the map, whose north is up, relative to its upper left corner.</summary>
    public Vector2 MapPos { get; private set; }

    public void SetModeInfo(int mapId, Action<int> choose)
    {
        MapId = mapId;
        var row = ConfigLoader.DungeonEntranceMap[mapId];
        View.gameTitleLabel.text = row.gameTitle;
        View.backTextLabel.text = row.gameType;
        View.modeSelectButton.onClick = () => choose(mapId);
        var place = MapManager.GetMapPos(row.position);
        // Both axes are mirrored to measure from the upper left corner: on a map 1000 wide, a
        // place.X of 300 becomes 700.
        MapPos = new Vector2(MapManager.MapWidth - place.X, MapManager.MapHeight - place.Y);
        MuiUtil.ShowPicture(View.modeVector, row.legendIcon).Forget();
    }

    public void RefreshMapPosition(float scale) => (RootElement!.Style.Left, RootElement.Style.Top) = (MapPos.X * scale, MapPos.Y * scale);

    public void ToggleSelectedStyle(bool selected) => View.modeSelectButton.selected = selected;

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        return Task.CompletedTask;
    }
}
