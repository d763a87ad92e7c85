/*
 * Turns the share worked out by GaugeWidget into an arc and a mask height, and shows the gauge
 * while that share is above 0.
 */
using Engine.Interface;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>Shows the player's armour; hidden if there is none.</summary>
public sealed class ArmorIndicatorWidget() : GaugeWidget<ArmorIndicatorWidgetView>(
    Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX)
{
    protected override Task OnCreate()
    {
        // Must precede the base call, which may already call Show and reveal the gauge.
        RootElement!.IsShown = false;
        return base.OnCreate();
    }

    protected override void Show(float share)
    {
        View.armorArcProgress.value = share;
        View.armorMaskGroup.Style.Height = Length.Percent(share * 100);
        RootElement!.IsShown = share > 0;
    }
}
