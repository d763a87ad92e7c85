/*
 * Draws the sign of the destination, which gets its picture and colour once from
 * SetNavigationStyle and is then moved by the minimap in its updates.
 */
using Engine.Interface;
using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Map;

/// <summary>Mark of the player's destination on the minimap.</summary>
public sealed class MiniMapLegendWidget : UIWidget<MiniMapLegendWidgetView>
{
    public void SetNavigationStyle()
    {
        var sign = View.legendVector;
        // Without a row for the icon, only the colour is set.
        if (ConfigLoader.LegendInfoMap.TryGetValue(MapManager.CustomIconType, out var info))
            MuiUtil.ShowPicture(sign, info.icon).Forget();
        sign.Style.BackgroundTint = ColorEx.GetConfigColor(CfgColor.MapCustom);
    }

    /// <summary>
    /// Expects pixels of the minimap's layer, with the scale already applied.
    /// </summary>
    public void SetLegendMapPosition(Vector2 position) => RootElement!.Style.Translate = new Length2(position.X, position.Y);

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        RootElement.Style.TransformOrigin = new Length2(0, 0);
        return Task.CompletedTask;
    }
}
