/*
 * Shows the sign of the player's own goal on the small map. OnCreate pins it to the corner of its
 * layer, SetNavigationStyle gives it picture and colour, and MiniMapWidget moves and turns it each
 * frame.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Extension;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// The player's own goal on the small map.
public sealed class MiniMapLegendWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.None;

    public override Type ViewType => typeof(MiniMapLegendWidgetView);

    public void SetNavigationStyle()
    {
        var sign = ((MiniMapLegendWidgetView)_baseView!).legendVector;
        // Without a row for this icon type no picture is set, but the tint still is.
        if (ConfigLoader.LegendInfoMap.TryGetValue(MapManager.CustomIconType, out var info))
            MuiUtil.ShowPicture(sign, info.icon).Forget();
        sign.Style.BackgroundTint = ColorEx.GetConfigColor(CfgColor.MapCustom);
    }

    public void SetLegendMapPosition(Vector2 position) => RootElement!.Style.Translate = new Length2(position.X, position.Y);

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        // Turning around the upper left corner keeps the point set by Translate in its place.
        RootElement.Style.TransformOrigin = new Length2(0, 0);
        return Task.CompletedTask;
    }
}
