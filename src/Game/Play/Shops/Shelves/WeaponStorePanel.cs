using Engine.Interface;

namespace Veyra.Play.Shops;

/// <summary>Sells weapons from a wall and shows their properties.</summary>
public sealed class WeaponStorePanel : ShelfPanel<WeaponStoreView>
{
    WeaponStorePurchaseWidget? card;

    protected override int Columns => 3;

    protected override float Distance => 3.3f;

    protected override async Task OnOpen()
    {
        View.feedbackGroup.Style.Display = Display.None;
        if (await UIManager.CreateWidget<WeaponStorePurchaseWidget>() is not { } made || !HasView)
            return;
        card = made;
        card.Bought = () => Buy().Forget();
        card.RootElement!.Style.Display = Display.None;
        View.WeaponStoreCanvas.Add(card.RootElement!);
    }

    protected override void OnClear() => card?.Clear();

    protected override void ShowGood(ShopGoodData? good)
    {
        if (card == null)
            return;
        card.RootElement!.Style.Display = good == null ? Display.None : Display.Flex;
        if (good != null)
            card.Show(good);
    }
}
