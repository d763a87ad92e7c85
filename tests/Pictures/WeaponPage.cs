namespace PicturesTests;

/// <summary>The page of one of the player's guns.</summary>
public class WeaponPage : WornGun
{
    protected override async Task Open()
    {
        await base.Open();
        var rifle = (ItemWeapon)StoreManager.Backpack.Data.GetItemByIndex(1)!;
        await SupplyWeaponStorePanel.Open(rifle.CfgId, good: null, rifle);
    }
}
