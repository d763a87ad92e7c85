/*
 * Lists the ammunition that fits one weapon and sells it in packs. ShowAmmoDetail fills goods from
 * the shop data, which must already be loaded, and creates one slot per good. Choose selects an
 * index and goes back to one pack, and Set limits the number of packs and refreshes the count,
 * price and buttons. Buy converts packs to rounds and orders them once the player has agreed.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>
/// Sells packs of ammunition for a weapon that the player owns. When opened from the bag, it only lists the suitable ammunition.
/// </summary>
public sealed class SupplyWeaponStoreAmmoWidget : UIWidget<SupplyWeaponStoreAmmoWidgetView>
{
    const int AmmoTab = 3105;

    readonly List<SupplyStoreSlotWidget> slots = [];
    UIPanel page = null!;
    ShopGoodData[] goods = [];
    int chosen, packs = 1;

    /// <summary>
    /// Null if goods is empty, because chosen is then 0 and not below the length. The methods below
    /// rely on this instead of checking the list.
    /// </summary>
    ShopGoodData? Chosen => chosen < goods.Length ? goods[chosen] : null;

    /// <summary>Maximum number of packs, limited by the stock, the player's money and the size of an order.</summary>
    int MostPacks => Chosen is not { } good ? 1 : (int)Math.Clamp(Math.Min(Math.Min(good.AllNum, ShopRules.MostPieces) / good.Amount,
        MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash) / Math.Max(good.Price * good.Amount, 1)), 1, ShopRules.MostPieces);

    public async Task ShowAmmoDetail(int weapon, UIPanel page, bool canBuy)
    {
        this.page = page;
        View.weaponNameLabelPro.value = ConfigLoader.ItemMap.GetValueOrDefault(weapon)?.name ?? "";
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(weapon));
        var taken = WeaponFigures.AmmoOf(weapon);
        // Without canBuy the list stays empty, which hides the purchase controls further down.
        // Goods of equal quality keep the configured order of OfTab, since the sort is stable.
        goods = canBuy ? [.. StoreManager.Shop.Data.OfTab(AmmoTab).Where(good => taken.Contains(good.ItemId))
            .OrderByDescending(static good => MuiUtil.GetItemQuality(good.ItemId))] : [];
        await UIManager.PreloadWidget<SupplyStoreSlotWidget>();
        for (var i = 0; i < goods.Length && HasView; i++)
        {
            var slot = UIManager.CreateWidgetSync<SupplyStoreSlotWidget>()!;
            // Slots and goods must have the same order, because Choose uses one index for both.
            slot.RefreshConsumableItem(goods[i], i);
            slot.Clicked = Choose;
            slots.Add(slot);
            View.ammoScrollView.AddElement(slot.RootElement!);
        }
        Element[] controls = [View.ammoScrollView, View.ammoNameLabelPro, View.countLabel, View.addButton, View.minusButton,
            View.purchaseButton, RootElement!.Find("framePrice")!];
        foreach (var element in controls)
            element.IsShown = goods.Length > 0;
        // Also runs for an empty list, where it clears the name and sets the price to that of no
        // good.
        Choose(0);
    }

    protected override Task OnCreate()
    {
        View.addButton.onClick = () => Set(packs + 1);
        View.minusButton.onClick = () => Set(packs - 1);
        View.purchaseButton.onClick = () => Buy().Forget();
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(slots);

    void Choose(int index)
    {
        chosen = index;
        View.ammoNameLabelPro.value = Chosen?.Name ?? "";
        for (var i = 0; i < slots.Count; i++)
            slots[i].ToggleSelectedStyle(i == index);
        // The limit depends on the chosen good, so a count picked for the previous one may be too
        // high.
        Set(1);
    }

    void Set(int count)
    {
        // MostPacks divides rounds by the pack size and rounds down: if stock is the tightest
        // limit, 100 rounds in packs of 30 allow 3 packs. It doesn't fall below 1, so the count
        // shows 1 even if the money is short, and Math.Clamp gets a valid range.
        packs = Math.Clamp(count, 1, MostPacks);
        View.countLabel.text = $"{packs}";
        // Price applies to one round: at a price of 5, 2 packs of 30 cost 5 × 30 × 2 = 300.
        View.priceAmountLabel.text = Prices.Show(Chosen == null ? 0 : Chosen.Price * Chosen.Amount * packs);
        View.minusButton.SetClass("disable", packs < 2);
        View.addButton.SetClass("disable", packs >= MostPacks);
    }

    /// <summary>Buys the selected packs. The order states the number of rounds, not of packs.</summary>
    async Task Buy()
    {
        if (Chosen is not { } good)
            return;
        // Fixed before the first await, so the order matches what the player agreed to even if
        // packs changes meanwhile. Two packs of 30 are ordered as 60.
        var rounds = good.Amount * packs;
        if (!await Payment.Agree(page, $"{rounds} × {Phrase.Of(good.Name)}", good.Price * rounds)
            || !await StoreManager.Shop.Op.Buy((good, rounds)))
            return;
        MuiUtil.ShowNotification("#购买成功", true);
        // Besides going back to one pack, this works out the limit again from the current stock
        // and money.
        if (HasView)
            Set(1);
    }
}
