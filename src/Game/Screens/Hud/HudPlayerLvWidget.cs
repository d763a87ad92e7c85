/*
 * Writes the player's level and the one after it, read once at creation: level 7 gives 7 and 8.
 * Without a controller or its data it counts as level 1, giving 1 and 2.
 */
using Engine;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

[StandIn("experience")]
public sealed class HudPlayerLvWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudPlayerLvWidget;

    public override Type ViewType => typeof(HudPlayerLvWidgetView);

    protected override Task OnCreate()
    {
        var view = (HudPlayerLvWidgetView)_baseView!;
        var level = PlayerManager.Controller?.Data?.Level ?? 1;
        (view.curRankLabel.text, view.nextRankLabel.text) = ($"{level}", $"{level + 1}");
        return Task.CompletedTask;
    }
}
