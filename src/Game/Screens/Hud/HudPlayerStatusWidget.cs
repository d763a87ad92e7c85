/*
 * Shows health and armour as arcs, each a front arc with a second one behind it, driven by a
 * DecliningArc. OnCreate builds the arcs and listens to the player's attributes; a signal carries
 * an attribute id, which OnValueListUpdate sorts to RefreshHealth or RefreshArmor. Both take the
 * fraction from RatioOf and leave the arc as it is when that is null. OnUpdate moves the arcs on
 * frame by frame. Health also sets the colours and the low health effect.
 */
using Engine;
using Veyra.Framework.Extension;
using Veyra.Framework.Lib;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Flag = Veyra.Gameplay.Config.ConfigConst.GameplayFlag;

namespace Veyra.Gameplay.Modules.UI;

/// Health and armour, as arcs around the map. What was lost stays pale for a moment before it goes.
public sealed class HudPlayerStatusWidget : UIWidget
{
    const float Critical = 0.2f;

    static readonly Color _lowHpColor = ColorEx.FromHex("#C64444"), _lowHpTrackColor = ColorEx.FromHex("#3A1516");
    static readonly Color _normalHpColor = ColorEx.FromHex("#4D9E69"), _normalHpTrackColor = ColorEx.FromHex("#003A14");

    DecliningArc? _hp;
    DecliningArc? _armor;
    GASData? _gasData;

    public override WidgetEnum Name => WidgetEnum.HudPlayerStatusWidget;

    public override Type ViewType => typeof(HudPlayerStatusWidgetView);

    HudPlayerStatusWidgetView View => (HudPlayerStatusWidgetView)_baseView!;

    protected override Task OnCreate()
    {
        (_hp, _armor) = (new DecliningArc(View.hpArcProgress, View.hpBackArcProgress), new DecliningArc(View.armorArcProgress, View.armorBackArcProgress));
        // Nothing has been lost yet.
        View.hpBackArcProgress.value = View.armorBackArcProgress.value = 0;
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        // The arcs exist by now, so OnUpdate works without a player too; they just never get a
        // value.
        if ((_gasData = DataManager.Player?.GASData) == null)
            return Task.CompletedTask;
        // Added attributes matter as well as changed ones: if current or maximum is still missing,
        // the refresh below does nothing, and the arrival of the missing one fills the arc.
        _gasData.Listen<int>(DataSignalType.GASAttributeAdd, OnValueListUpdate);
        _gasData.Listen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
        RefreshHealth();
        RefreshArmor();
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        // The effect isn't part of this view and would outlast it. This comes before the check of
        // the data, so that it is switched off even when the data is gone.
        MuiTool.EffectTool?.ToggleLowHealthEffect(false);
        if (_gasData is not { IsDisposed: false })
            return;
        _gasData.UnListen<int>(DataSignalType.GASAttributeAdd, OnValueListUpdate);
        _gasData.UnListen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
    }

    protected override void OnUpdate(float deltaTime)
    {
        _hp!.Update(deltaTime);
        _armor!.Update(deltaTime);
    }

    void OnValueListUpdate(int attributeId)
    {
        // Either half of a pair changes the fraction, so the maximum counts as well as the current
        // value. Other attributes are ignored.
        if (attributeId is Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX or Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)
            RefreshHealth();
        else if (attributeId is Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX or Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT)
            RefreshArmor();
    }

    void RefreshHealth()
    {
        if (RatioOf(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX) is not { } ratio)
            return;
        _hp!.Set(ratio);
        // The two limits differ: 50 of 100 keeps the normal colours, 49 turns them red, and the
        // effect starts at 20, which is included.
        View.hpArcProgress.fillColor = ratio < 0.5f ? _lowHpColor : _normalHpColor;
        View.hpBackArcProgress.trackColor = ratio < 0.5f ? _lowHpTrackColor : _normalHpTrackColor;
        MuiTool.EffectTool?.ToggleLowHealthEffect(ratio <= Critical);
    }

    void RefreshArmor()
    {
        if (RatioOf(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX) is { } ratio)
            _armor!.Set(ratio);
    }

    /// Null while one of them is unknown.
    float? RatioOf(int current, int max) =>
        _gasData!.Attributes.TryGetValue(current, out var now) && _gasData.Attributes.TryGetValue(max, out var most)
            ? (float)(now.CurrentValue / (most.CurrentValue == 0 ? 0.1 : most.CurrentValue))
            : null;
}
