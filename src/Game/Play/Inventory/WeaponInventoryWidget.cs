using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// A weapon of the bag. A broken one is mended for money.
public sealed class WeaponInventoryWidget : UIWidget<WeaponInventoryWidgetView>
{
    const int Hundredths = 100;

    public Item? Item { get; private set; }

    long FixCost => Weapon?.repairConsumeList.Select(ConfigLoader.CostMap.GetValueOrDefault)
        .FirstOrDefault(static cost => cost?.costType == ConfigEnum.AnythingFlowType.Money)?.coinCount / Hundredths ?? 0;

    Config.Weapon? Weapon => ConfigLoader.WeaponMap.GetValueOrDefault((Item as ItemWeapon)?.WeaponCfgId ?? 0);

    public void SetItemData(Item item)
    {
        Item = item;
        var name = Phrase.Of(item.ItemBase?.displayName ?? "");
        View.weaponNameLabelPro.value = item.Amount > 1 ? $"{name}  × {item.Amount}" : name;
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        View.costLabelPro.value = MuiUtil.GetMoneyIntString(FixCost);
        SetBroken(StoreBackpackData.IsBroken(item));
        MuiUtil.ShowPicture(View.weaponImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }

    public void ToggleSelectedStyle(bool isSelected) => View.weaponAmmoPurchaseButton.SetClass("selected", isSelected);

    public void SetBroken(bool isBroken) => View.fixButton.Style.Display = isBroken ? Display.Flex : Display.None;

    protected override Task OnCreate()
    {
        View.weaponAmmoPurchaseButton.onClick = () => EventManager.SendEvent(InventoryEvents.SelectInventoryWeaponItem, this);
        View.fixButton.onClick = AskToFix;
        return Task.CompletedTask;
    }

    void AskToFix()
    {
        if (MoneyManager.GetMoneyInt() < FixCost)
        {
            MuiUtil.ShowNotification("#余额不足", true);
            return;
        }
        PopupManager.Show(new PopupInfoConfirm(
            Phrase.Of("是否花费 {0} 来修复 {1}？", $"¥{FixCost}", Phrase.Of(Item!.ItemBase?.displayName ?? "")), () =>
            {
                PopupManager.Hide();
                Fix().Forget();
            }, PopupManager.Hide));
    }

    /// Whatever this shows by then: the weapon that he has asked for is mended.
    async Task Fix()
    {
        var cell = Item!.Index;
        if (!(await NetCmd.RepairWeapon(new RepairWeaponReq { WeaponCellIndex = cell })).IsOk())
            return;
        EventManager.SendEvent(InventoryEvents.WeaponRepaired, cell);
        if (HasView && Item?.Index == cell)
            SetBroken(false);
    }
}
