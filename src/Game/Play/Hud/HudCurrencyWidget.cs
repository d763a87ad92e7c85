/*
 * Keeps the cash label in step with MoneyManager and shows a coloured change beside it for TipTime
 * seconds. Two inventory events drive it: one rereads the total, the other brings the size of a
 * change, and OnUpdate hides the change again.
 */
namespace Veyra.Play.Hud;

/// <summary>Shows the player's cash, and for a moment each gain or loss.</summary>
public sealed class HudCurrencyWidget : UIWidget<HudCurrencyWidgetView>
{
    const float TipTime = 3;

    static readonly Color gain = ColorEx.FromByteValues(71, 202, 141), loss = ColorEx.FromByteValues(216, 93, 93);

    float time;

    public void SetCurrencyAmount() => View.currentLabelPro.value = $"{MoneyManager.GetMoneyInt():N0}";

    public void SetCurrencyAmountWithChange(int change)
    {
        // Restarts the count, so a change that arrives while another is shown gets its full three
        // seconds.
        time = 0;
        if (change >= 1)
            AudioManager.Play2DAudio("UI_Money");
        View.changeLabelPro.IsShown = true;
        // The cast to long comes before Abs because Math.Abs throws for the smallest int, whose
        // positive value doesn't fit.
        View.changeLabelPro.value = change >= 1 ? $"+{change}" : $"-{Math.Abs((long)change)}";
        View.changeLabelPro.SetTextColor(change >= 1 ? gain : loss);
    }

    protected override Task OnCreate()
    {
        SetCurrencyAmount();
        View.changeLabelPro.IsShown = false;
        Listen(InventoryEvents.UpdateCurrencyAmount, SetCurrencyAmount);
        Listen(InventoryEvents.UpdateCurrencyAmountWithChange, SetCurrencyAmountWithChange);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        time += deltaTime;
        if (time < TipTime)
            return;
        time = 0;
        View.changeLabelPro.IsShown = false;
    }
}
