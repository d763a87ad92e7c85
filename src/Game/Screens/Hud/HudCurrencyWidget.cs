/*
 * Shows the player's cash and, for three seconds, the latest change in green or red. Two events
 * drive it from OnCreate to OnClear: one reads the whole amount anew from MoneyManager, the other
 * brings the change alone. The change has a label of its own and leaves the amount as it stands.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Extension;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;

namespace Veyra.Gameplay.Modules.UI;

/// The player's cash, and for a moment what came or went.
public sealed class HudCurrencyWidget : UIWidget
{
    const float TipTime = 3;

    static readonly Color gain = ColorEx.FromByteValues(71, 202, 141), loss = ColorEx.FromByteValues(216, 93, 93);

    float _time;

    public override WidgetEnum Name => WidgetEnum.HudCurrencyWidget;

    public override Type ViewType => typeof(HudCurrencyWidgetView);

    HudCurrencyWidgetView View => (HudCurrencyWidgetView)_baseView!;

    public void SetCurrencyAmount() => View.currentLabelPro.value = $"{MoneyManager.GetMoneyInt():N0}";

    public void SetCurrencyAmountWithChange(int change)
    {
        // A change that comes while another is shown replaces it and gets its full three seconds;
        // the two aren't added up.
        _time = 0;
        if (change >= 1)
            AudioManager.Play2DAudio("UI_Money");
        View.changeLabelPro.Style.Display = Display.Flex;
        // Widened to long first, because Math.Abs throws for the lowest int.
        View.changeLabelPro.value = change >= 1 ? $"+{change}" : $"-{Math.Abs((long)change)}";
        View.changeLabelPro.SetTextColor(change >= 1 ? gain : loss);
    }

    protected override Task OnCreate()
    {
        SetCurrencyAmount();
        View.changeLabelPro.Style.Display = Display.None;
        EventManager.Subscribe(EventId.UpdateCurrencyAmount, SetCurrencyAmount);
        EventManager.Subscribe<int>(EventId.UpdateCurrencyAmountWithChange, SetCurrencyAmountWithChange);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        // Both must be taken off again, or the events would go on writing to a cleared view.
        EventManager.Unsubscribe(EventId.UpdateCurrencyAmount, SetCurrencyAmount);
        EventManager.Unsubscribe<int>(EventId.UpdateCurrencyAmountWithChange, SetCurrencyAmountWithChange);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Runs on even when no change is shown, and hiding a hidden label alters nothing. So a new
        // change has to set it to 0, or it could vanish early.
        _time += deltaTime;
        if (_time < TipTime)
            return;
        _time = 0;
        View.changeLabelPro.Style.Display = Display.None;
    }
}
