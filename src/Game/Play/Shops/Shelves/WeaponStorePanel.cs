/*
 * Connects a weapon wall to one purchase card: OnOpen creates the card hidden, and ShowGood later
 * fills and shows it for a selected good or hides it on null.
 */
namespace Veyra.Play.Shops;

/// <summary>Sells weapons from a wall and shows their properties.</summary>
public sealed class WeaponStorePanel : ShelfPanel<WeaponStoreView>
{
    WeaponStorePurchaseWidget? card;

    protected override int Columns => 3;

    protected override async Task OnOpen()
    {
        View.feedbackGroup.IsShown = false;
        // If the view has gone by the time the widget exists, card stays null, which ShowGood and
        // OnClear both accept.
        if (await UIManager.CreateWidget<WeaponStorePurchaseWidget>() is not { } made || !HasView)
            return;
        card = made;
        card.Bought = () => Buy().Forget();
        card.RootElement!.IsShown = false;
        View.WeaponStoreCanvas.Add(card.RootElement!);
    }

    protected override void OnClear() => card?.Clear();

    protected override void ShowGood(ShopGoodData? good)
    {
        if (card == null)
            return;
        card.RootElement!.IsShown = good != null;
        if (good != null)
            card.Show(good);
    }
}
