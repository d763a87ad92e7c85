/*
 * Turns the player's health and armour attributes into fractions and shows each with a
 * DecliningArc, which drives a front arc and a back arc. GASData signals an added or changed
 * attribute by its id; OnValueListUpdate picks the matching refresh method, and OnUpdate advances
 * the arcs. Low health also changes the colours, a screen effect and the audio state, so OnClear
 * has to reset the last two.
 */
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>Shows health and armour as arcs around the map. Losses stay visible in a pale colour for a moment.</summary>
public sealed class HudPlayerStatusWidget : UIWidget<HudPlayerStatusWidgetView>
{
    /// <summary>
    /// Fraction of health at or below which the screen effect and the low health sound start.
    /// </summary>
    const float Critical = 0.2f;

    static readonly Color lowHpColor = ColorEx.FromHex("#C64444"), lowHpTrackColor = ColorEx.FromHex("#3A1516");
    static readonly Color normalHpColor = ColorEx.FromHex("#4D9E69"), normalHpTrackColor = ColorEx.FromHex("#003A14");

    DecliningArc? hp;
    DecliningArc? armor;
    /// <summary>
    /// Kept so that OnClear removes the handlers from the same object to which OnCreate added them.
    /// </summary>
    GASData? gasData;

    protected override Task OnCreate()
    {
        hp = new DecliningArc(View.hpArcProgress, View.hpBackArcProgress);
        armor = new DecliningArc(View.armorArcProgress, View.armorBackArcProgress);
        // The arcs behind show recent losses, of which there are none yet.
        View.hpBackArcProgress.value = View.armorBackArcProgress.value = 0;
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        if ((gasData = DataManager.Player?.GASData) == null)
            return Task.CompletedTask;
        // These handlers are added to the data object itself, not through the widget's own Listen,
        // so OnClear must remove them by hand.
        gasData.Listen<int>(DataSignalType.GASAttributeAdd, OnValueListUpdate);
        gasData.Listen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
        // Shows the present values at once, as the signals come only with the next change.
        RefreshHealth();
        RefreshArmor();
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        // The effect and the audio state live outside this widget and would otherwise outlast it.
        MuiTool.EffectTool?.ToggleLowHealthEffect(false);
        AudioManager.SetHealthState(HealthState.NormalHealth);
        // There is nothing to remove if the player had no data or the data is already disposed.
        if (gasData is not { IsDisposed: false })
            return;
        gasData.UnListen<int>(DataSignalType.GASAttributeAdd, OnValueListUpdate);
        gasData.UnListen<int>(DataSignalType.GASAttributeUpdate, OnValueListUpdate);
    }

    protected override void OnUpdate(float deltaTime)
    {
        hp!.Update(deltaTime);
        armor!.Update(deltaTime);
    }

    void OnValueListUpdate(int attributeId)
    {
        // A new maximum changes the fraction as much as a new current value does, so both ids lead
        // to a refresh.
        if (attributeId is Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX or Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)
            RefreshHealth();
        else if (attributeId is Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX or Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT)
            RefreshArmor();
    }

    void RefreshHealth()
    {
        // While either value is unknown, the arc, colours and effects stay as they are.
        if (RatioOf(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX) is not { } ratio)
            return;
        hp!.Set(ratio);
        // The colours change at half, well before the effects. Health of 30 out of 100 gives 0.3,
        // which is red without effects; 15 gives 0.15, which is red with them.
        View.hpArcProgress.fillColor = ratio < 0.5f ? lowHpColor : normalHpColor;
        View.hpBackArcProgress.trackColor = ratio < 0.5f ? lowHpTrackColor : normalHpTrackColor;
        MuiTool.EffectTool?.ToggleLowHealthEffect(ratio <= Critical);
        // At zero the screen effect is still on, but the audio state is left as it was.
        if (ratio > 0)
            AudioManager.SetHealthState(ratio <= Critical ? HealthState.LowHealth : HealthState.NormalHealth);
    }

    void RefreshArmor()
    {
        // A maximum of 0 is replaced by 0.1 in RatioOf to avoid a division by zero, so 0 armour
        // out of 0 gives 0 and an empty arc.
        if (RatioOf(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX) is { } ratio)
            armor!.Set(ratio);
    }

    /// <summary>Returns an attribute as a fraction of its maximum; null while either is unknown.</summary>
    float? RatioOf(int current, int max) =>
        gasData!.Attributes.TryGetValue(current, out var now) && gasData.Attributes.TryGetValue(max, out var most)
            ? (float)(now.CurrentValue / (most.CurrentValue == 0 ? 0.1 : most.CurrentValue))
            : null;
}
