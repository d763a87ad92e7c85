/*
 * Fills a mark with the ped's name, or with an empty text when he has no data, hides the talking
 * sign and dims the root to 0.6. PedInfoPanel sets the scale by distance.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The name of somebody who is further away.
[StandIn("teams and voices")]
public sealed class PedInfoWidget : PedMarkWidget
{
    const float NoTalkingOpacity = 0.6f;

    public override WidgetEnum Name => WidgetEnum.PedInfoWidget;

    public override Type ViewType => typeof(PedInfoWidgetView);

    public void SetScale(float scale) => RootElement!.Style.Scale = new Vector2(scale);

    protected override void Fill(PedController ped)
    {
        var view = (PedInfoWidgetView)_baseView!;
        view.pedInfoLabelPro.value = ped.Data?.Name ?? "";
        view.talkingVector.Style.Display = Display.None;
        RootElement!.Style.Opacity = NoTalkingOpacity;
    }
}
