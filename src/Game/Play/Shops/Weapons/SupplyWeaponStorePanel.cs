/*
 * Open stores the item, the good and the bag weapon in the panel before it is shown, and OnShow
 * builds the view from them. OnShow first fills in the weight and the magazine, then adds a bar
 * for each figure and at last one card, for ammunition or for buying the weapon. ShowOwn runs in
 * OnShow and again after changes to the bag or to the held weapon's parts, so it sets its buttons
 * anew on each run. OnClose gives the title back to the shop or the bag, and OnClear clears the
 * bars and the card.
 */
using System.Globalization;

namespace Veyra.Play.Shops;

/// <summary>
/// Shows the details of a weapon. Sells the weapon, or ammunition if the player already owns it. When opened from the bag, nothing is sold.
/// </summary>
public sealed class SupplyWeaponStorePanel : UIPanel<SupplyWeaponStoreView>
{
    readonly List<WeaponStoreAttributeWidget> figures = [];
    UIWidget? card;

    public int ItemId { get; private set; }

    /// <summary>The weapon as a good of the shop, or null if the panel was opened from the bag.</summary>
    public ShopGoodData? Good { get; private set; }

    /// <summary>The player's weapon if the panel was opened from the bag, otherwise null.</summary>
    ItemWeapon? own;

    public static async Task Open(int item, ShopGoodData? good, ItemWeapon? own = null)
    {
        // Opens the panel hidden, because OnShow reads the three values that are set below.
        if (await UIManager.Open<SupplyWeaponStorePanel>(showPanel: false) is not { } panel)
            return;
        (panel.ItemId, panel.Good, panel.own) = (item, good, own);
        await UIManager.Show(PanelEnum.SupplyWeaponStore);
    }

    protected override async Task OnShow()
    {
        MuiUtil.ShowBackButton("#浏览武器", Leave);
        View.weightValueLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{MuiUtil.GetItemWeight(ItemId):0.0#} kg");
        var rounds = WeaponFigures.Rounds(ItemId);
        View.ammoValueLabelPro.value = $"{rounds}";
        View.ammoValueLabelPro.Parent!.IsShown = rounds > 0;
        ShowOwn();
        Listen(InventoryEvents.AnyItemUpdate, ShowOwn);
        if (GunParts.InHand is { } held)
            Listen<int>(held, DataSignalType.WeaponAppendixRemove, _ => ShowOwn());
        // Bars that exist are kept: a further run only refreshes what is set above and adds no
        // second card.
        if (figures.Count > 0)
            return;
        foreach (var (name, value) in WeaponFigures.Of(ItemId))
            if (await UIManager.CreateWidget<WeaponStoreAttributeWidget>() is { } figure && HasView)
            {
                figure.Show(name, value);
                figures.Add(figure);
                View.weaponAttributesScrollView.AddElement(figure.RootElement!);
            }
        // Looks at the bag, not at own: a weapon the player already has gets the ammunition card
        // even when opened from the shop. Without a good, that card is told not to sell.
        if (StoreManager.Backpack.Data.GetItemAmount(ItemId) > 0)
        {
            if (await UIManager.CreateWidget<SupplyWeaponStoreAmmoWidget>() is { } ammo)
                await ammo.ShowAmmoDetail(ItemId, this, canBuy: Good != null);
            else
                return;
            card = ammo;
        }
        else if (Good != null && await UIManager.CreateWidget<SupplyWeaponStoreDetailWidget>() is { } detail)
        {
            detail.ShowWeaponDetail(Good, this);
            card = detail;
        }
        if (HasView && card != null)
            View.contentGroup.Add(card.RootElement!);
    }

    /// <summary>Shows the actions for the player's own weapon.</summary>
    void ShowOwn()
    {
        // Reads the weapon again by its index, since it may have left the bag. If that slot holds
        // no weapon now, own becomes null and both buttons hide.
        own = StoreManager.Backpack.Data.GetItemByIndex(own?.Index ?? -1) as ItemWeapon;
        View.holdButton.IsShown = own != null && !StoreBackpackData.IsBroken(own);
        View.holdButton.onClick = () =>
        {
            StoreManager.Backpack.Op.TakeInHand(own!);
            Leave();
            UIManager.Close(PanelEnum.Inventory).Forget();
        };
        var parts = own == null ? [] : GunParts.Of(own).ToArray();
        View.fittedLabel.IsShown = parts.Length > 0;
        View.fittedLabel.text = Phrase.Of("已安装：{0}", string.Join(", ", parts.Select(static part => Phrase.Of(part.name))));
        var icon = MuiUtil.GetItemIcon(ItemId);
        var photo = icon == null ? null : GunParts.PhotoOf(icon, parts);
        // Takes the picture with the fitted parts only if the loader has it, otherwise the plain
        // icon.
        MuiUtil.ShowPicture(View.modelImage, LoaderManager.ContainsKey(photo) ? photo : icon).Forget();
        var part = own == null ? null : GunParts.Removable(own);
        View.partButton.IsShown = part != null;
        if (part == null)
            return;
        View.partLabel.text = Phrase.Of("拆下{0}", Phrase.Of(part.name));
        View.partButton.onClick = () => GunParts.TakeOff(part);
    }

    /// <summary>Restores the title of the panel below.</summary>
    protected override void OnClose()
    {
        // The shop is checked first, so its title wins if the bag is shown too.
        if (UIManager.TryGetPanel<SupplyStorePanel>(PanelEnum.SupplyStore, out var counter) && counter!.isShow)
            MuiUtil.ShowBackButton("#商店", () => UIManager.Close(counter).Forget());
        else if (UIManager.TryGetPanel<InventoryPanel>(PanelEnum.Inventory, out var bag) && bag!.isShow)
            InventoryPanel.ShowTitle();
        else
            MuiUtil.HideBackButton();
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(figures);
        card?.Clear();
    }

    void Leave() => UIManager.Close(this).Forget();
}
