/*
 * Opens the inventory on a click, provided the controller currently permits it, and redraws the
 * weight bar after item changes.
 */
namespace Veyra.Play.Matches;

/// <summary>Button that opens the bag in a loot run and shows its weight.</summary>
public sealed class AdPocketButtonWidget : UIWidget<AdPocketButtonWidgetView>
{
    KeyHint? hint;

    protected override Task OnCreate()
    {
        View.adPocketButton.onClick = static () =>
        {
            if (PlayerManager.Controller.Alive() is { IsCanOpenAdPocket: true })
                UIManager.Open<InventoryPanel>().Forget();
        };
        if (RootElement!.Find("txt-bagKey") is { } key)
        {
            var keys = InputManager.PlayerControls.UIOperation;
            hint = new KeyHint(key, keys.OpenInventory, onPads: keys.OpenInventoryByPad);
        }
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    protected override void OnClear() => hint?.Clear();

    /// <summary>
    /// The bar takes a fraction: 15 kg of 30 gives 0.5, and an overload stays at 1. The check for 0
    /// matters because MostWeight falls back to 0, and 0 / 0 would be NaN.
    /// </summary>
    void Refresh() => View.weightProgressBar.SetValue(ConfigPanel.MostWeight <= 0 ? 0
        : (float)Math.Min(StoreManager.Backpack.Data.Items.Values.Sum(ConfigPanel.WeightOf) / ConfigPanel.MostWeight, 1));
}
