using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// A weapon of his. A worn-out one can be repaired for money.
public sealed class WeaponInventoryWidget : UIWidget<WeaponInventoryWidgetView>
{
    long cost;

    public Item? Item { get; private set; }

    public Action<WeaponInventoryWidget>? Chosen { get; set; }

    public void SetItemData(Item item)
    {
        Item = item;
        View.weaponNameLabelPro.value = item.ItemBase?.displayName ?? "";
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
        cost = item is ItemWeapon weapon ? CostOf(weapon.WeaponCfgId) : 0;
        View.costLabelPro.value = MuiUtil.GetMoneyIntString(cost);
        SetBroken(StoreBackpackData.IsBroken(item));
    }

    public void ToggleSelectedStyle(bool isSelected) => View.weaponAmmoPurchaseButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.weaponAmmoPurchaseButton.onClick = () => Chosen?.Invoke(this);
        View.fixButton.onClick = AskToRepair;
        return Task.CompletedTask;
    }

    protected override void OnClear() => Chosen = null;

    static long CostOf(int weapon) => (ConfigLoader.WeaponMap.GetValueOrDefault(weapon)?.repairConsumeList ?? []).Select(static id => ConfigLoader.CostMap.GetValueOrDefault(id))
        .FirstOrDefault(static cost => cost?.costType == ConfigEnum.AnythingFlowType.Money)?.coinCount / 100 ?? 0;

    void SetBroken(bool isBroken) => View.fixButton.Style.Display = isBroken ? Display.Flex : Display.None;

    void AskToRepair()
    {
        if (Item is not { } item)
            return;
        if (MoneyManager.GetMoneyInt() < cost)
        {
            MuiUtil.Refuse("#余额不足");
            return;
        }
        PopupManager.Show(new PopupInfoConfirm(Phrase.Of("是否花费 {0} 来修复 {1}？", $"¥{MuiUtil.GetMoneyIntString(cost)}", Phrase.Of(item.ItemBase?.displayName ?? "")), () =>
        {
            PopupManager.Hide();
            Repair(item).Forget();
        }, PopupManager.Hide));
    }

    async Task Repair(Item item)
    {
        var cell = item.Index;
        if (!(await NetCmd.RepairWeapon(new RepairWeaponReq { WeaponCellIndex = cell })).IsOk())
            return;
        if (Item == item)
            SetBroken(false);
        EventManager.SendEvent(InventoryEvents.WeaponRepaired, cell);
    }
}
