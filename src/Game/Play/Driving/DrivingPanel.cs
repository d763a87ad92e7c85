namespace Veyra.Play.Driving;

/// <summary>
/// Touch-screen controls for drivers who hold a weapon. Besides the pedals they have buttons to aim and to change the weapon, with the
/// rounds of a gun. Templates can open them by name.
/// </summary>
public sealed class DrivingPanel : TouchLayoutPanel<DrivingView>
{
    Weapon? curWeapon;
    int loaded = -1, spare = -1;

    protected override Task OnShow()
    {
        curWeapon = null;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var weapon = PlayerManager.Controller.Alive()?.WeaponComp.InHandWeapon;
        if (weapon != curWeapon && weapon is { IsFreeHand: false, CfgInfo.itemId: var item })
            MuiUtil.ShowPicture(View.weaponIconVector, MuiUtil.GetItemIcon(item)).Forget();
        curWeapon = weapon;
        var magazine = (weapon as RemoteWeapon)?.Gun.Magazine;
        View.bulletsGroup.Style.Opacity = magazine == null ? 0 : 1;
        if (magazine == null)
            return;
        if (magazine.CurrentCount != loaded)
            View.currentLabelPro.value = $"{loaded = magazine.CurrentCount}";
        var rest = StoreManager.Backpack.Data.ItemAmounts.GetValueOrDefault(magazine.BulletId);
        if (rest != spare)
            View.maxLabelPro.value = $"{spare = rest}";
    }

    protected override void OnClose()
    {
        UIManager.Show(PanelEnum.BattleHud).Forget();
        base.OnClose();
    }
}
