/*
 * Ties an icon and a distance text to one legend: NavHudPanel sets the legend once, then moves the
 * mark in every frame but refreshes its distance only about twice a second.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>A mark with a distance above a destination.</summary>
public sealed class NavHudWidget : UIWidget<NavHudWidgetView>
{
    /// <summary>
    /// Distance now on the label; -1 matches no real distance, so the first refresh that finds a
    /// player writes even 0 m.
    /// </summary>
    int shownDistance = -1;

    public MapLegendBase? Legend { get; private set; }

    public void SetLegendInfo(MapLegendBase legend)
    {
        Legend = legend;
        RefreshDistance();
        // A legend without iconCfg gets id 0, which ends in the error below unless the map has an
        // entry 0.
        var id = legend.iconCfg?.legendCfg ?? 0;
        if (ConfigLoader.LegendCfgMap.TryGetValue(id, out var picture))
            MuiUtil.ShowPicture(View.iconImage, picture.icon).Forget();
        else
            MLog.Error?.Log(LogModule.UI + "NavHudWidget.SetLegendInfo : The id " + id + " is not exist in ConfigLoader.LegendCfgMap.");
    }

    /// <summary>Sets the position. Outside of the ellipse an arrow shows the direction; its picture points left.</summary>
    public void SetPosition(Vector2 position, float rotate, bool inEllipse)
    {
        RootElement!.Style.Translate = new Length2(position.X, position.Y);
        View.directionGroup.IsShown = !inEllipse;
        // At 180 the picture stays unturned and points left; at 0 it makes half a turn and points
        // right.
        View.directionGroup.Style.Rotate = 180 - rotate;
    }

    public void RefreshDistance()
    {
        if (Legend == null || PlayerManager.PlayerTransform is not { } player)
            return;
        var distance = (int)MathF.Round(Vector3.Distance(Legend.position, player.Position));
        if (distance == shownDistance)
            return;
        shownDistance = distance;
        View.distanceLabel.text = $"{distance} m";
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Legend = null;
}
