/*
 * Draws another player's mark for both the large map and the minimap. SetLegendInfo must come
 * before UpdateStatus, which finds the player's data by the id of the mark; the maps then turn the
 * direction and move the mark.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Shows another player on a map, with name and direction.</summary>
public sealed class MapPlayerLegendWidget : UIWidget<MapPlayerLegendWidgetView>, ILegendWidget
{
    public Vector2 MapPos { get; set; }

    public bool IsNav { get; set; }

    public MapLegendBase? LegendInfo { get; set; }

    public Element NameLabel => View.nameLabel;

    public float NameRise { get; set; }

    public Element Sign => View.playerAvatarGroup;

    public void SetLegendInfo(MapLegendBase legendInfo)
    {
        LegendInfo = legendInfo;
        View.nameLabel.Written = (legendInfo as MapPedLegend)?.pedName ?? "";
        // Only a wanted player outside a dungeon gets the red border and loses name and direction.
        // In a dungeon he looks like the others.
        if (legendInfo.sourceType != MapLegendType.WantedPlayer || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon)
            return;
        View.mapPlayerLegendWidget.SetClass("wanted", true);
        View.playerAvatarGroup.SetBorderColor(ColorEx.FromByteValues(221, 65, 65));
        View.directionGroup.IsShown = View.nameGroup.IsShown = false;
    }

    public void RotateDirection(float angle) => View.directionGroup.Style.Rotate = angle;

    /// <summary>Hides name and direction while the mark is at the edge of the minimap.</summary>
    public void ToggleEdgeShow(bool onEdge) =>
        View.directionGroup.IsShown = View.nameGroup.IsShown = !onEdge;

    public void UpdateStatus()
    {
        // Without data for this player the class stays as it was.
        if (DataManager.TryQuery(LegendInfo!.id, out PlayerData? player))
            View.mapPlayerLegendWidget.SetClass("dying", player.RevivalData is { DeadStamp: not 0 });
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(View.nameLabel, false);
        MuiUtil.DisableAllPickingEvent(View.directionGroup, false);
        RootElement!.Style.Position = Position.Absolute;
        // Turning around the top left corner keeps the point that lies on the player's position in
        // place.
        RootElement.Style.TransformOrigin = View.directionGroup.Style.TransformOrigin = new Length2(0, 0);
        return Task.CompletedTask;
    }
}
