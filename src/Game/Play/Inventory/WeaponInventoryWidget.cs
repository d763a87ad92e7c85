/*
 * Draws one weapon and carries its repair from the button to the server. AskToRepair compares the
 * player's money with CostOf and opens a confirmation, and Repair sends the request. Success is
 * broadcast as WeaponRepaired, which hides the button here and lets the bag put the weapon on the
 * wheel.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>A weapon in the bag. A worn-out one has a button to repair it for money.</summary>
public sealed class WeaponInventoryWidget : UIWidget<WeaponInventoryWidgetView>
{
    public Item? Item { get; private set; }

    public Action<WeaponInventoryWidget>? Chosen { get; set; }

    public void SetItemData(Item item)
    {
        Item = item;
        View.weaponNameLabelPro.value = item.ItemBase?.displayName ?? "";
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
        View.costLabelPro.value = MuiUtil.GetMoneyIntString(CostOf(item));
        SetBroken(StoreBackpackData.IsBroken(item));
    }

    public void ToggleSelectedStyle(bool isSelected) => View.weaponAmmoPurchaseButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.weaponAmmoPurchaseButton.onClick = () => Chosen?.Invoke(this);
        View.fixButton.onClick = () =>
        {
            // There is no item until SetItemData has been called.
            if (Item != null)
                AskToRepair(Item);
        };
        // The event reaches every listening widget, so the cell decides which one hides its
        // button.
        Listen(InventoryEvents.WeaponRepaired, cell =>
        {
            if (Item?.Index == cell)
                SetBroken(false);
        });
        return Task.CompletedTask;
    }

    /// <summary>
    /// Drops the handler so that a cleared widget no longer refers to its owner.
    /// </summary>
    protected override void OnClear() => Chosen = null;

    /// <summary>
    /// Takes the first money entry of the weapon's repair costs and divides it by 100, dropping the
    /// remainder: 2550 gives 25. An item that isn't a weapon, or has no money entry, costs 0 unless
    /// the table has a weapon with id 0.
    /// </summary>
    static long CostOf(Item item)
    {
        var weapon = ConfigLoader.WeaponMap.GetValueOrDefault((item as ItemWeapon)?.WeaponCfgId ?? 0);
        return (weapon?.repairConsumeList ?? []).Select(static id => ConfigLoader.CostMap.GetValueOrDefault(id))
            .FirstOrDefault(static cost => cost?.costType == ConfigEnum.AnythingFlowType.Money)?.coinCount / 100 ?? 0;
    }

    void SetBroken(bool isBroken) => View.fixButton.IsShown = isBroken;

    /// <summary>Shows the price of the repair and asks the player to confirm it.</summary>
    internal static void AskToRepair(Item item)
    {
        // Having exactly the cost is enough.
        var cost = CostOf(item);
        if (MoneyManager.GetMoneyInt() < cost)
        {
            MuiUtil.Refuse("#余额不足");
            return;
        }
        var name = Phrase.Of(item.ItemBase?.displayName ?? "");
        PopupManager.Show(new PopupInfoConfirm(Phrase.Of("是否花费 {0} 来修复 {1}？", $"¥{MuiUtil.GetMoneyIntString(cost)}", name), () =>
        {
            PopupManager.Hide();
            Repair(item.Index).Forget();
        }, PopupManager.Hide));
    }

    static async Task Repair(int cell)
    {
        // On failure no event is sent, so the repair button stays.
        if ((await NetCmd.RepairWeapon(new RepairWeaponReq { WeaponCellIndex = cell })).IsOk())
            EventManager.SendEvent(InventoryEvents.WeaponRepaired, cell);
    }
}
