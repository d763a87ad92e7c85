using Engine.Interface;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>Shows the player's health as a ring around a heart. It is yellow below half and red from a fifth down.</summary>
public sealed class HpIndicatorWidget() : GaugeWidget<HpIndicatorWidgetView>(
    Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX)
{
    const float Critical = 0.2f;

    static readonly Color yellow = ColorEx.FromHex("#EAC26C"), red = ColorEx.FromHex("#F83E3E");

    protected override void Show(float share)
    {
        var color = share >= 0.5f ? Color.White : share > Critical ? yellow : red;
        View.healthArcProgress.fillColor = color;
        View.healthArcProgress.value = share;
        View.hpIndicatorVector.Style.BackgroundTint = color;
        View.hpMaskGroup.Style.Height = Length.Percent(share * 100);
    }
}
