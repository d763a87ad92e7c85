using CitySim.Damage;

namespace CitySim.Weapons;

/// A gun in somebody's hand. It doesn't know what kind of bullets it fires.
public sealed class Weapon(WeaponType type, IBulletFactory bullets, FactionType faction, int? ammo = null)
{
    double nextShootTime, endReloadTime;

    public WeaponType Type => type;

    public WeaponData Data { get; } = WeaponData.Of(type);

    public int CurrentAmmo { get; private set; } = ammo ?? WeaponData.Of(type).MaxAmmo;

    public bool IsReloading => Time.Now < endReloadTime;

    public bool CanShoot => !IsReloading && CurrentAmmo > 0 && Time.Now >= nextShootTime;

    /// False when nothing flew.
    public bool TryToShoot(Vector3 muzzle, Vector3 direction)
    {
        if (!CanShoot)
            return false;
        CurrentAmmo--;
        nextShootTime = Time.Now + Data.FireRate;
        bullets.SpawnBullet(faction, direction, muzzle);
        return true;
    }

    /// The magazine is full again when it is done.
    public void Reload()
    {
        if (IsReloading)
            return;
        endReloadTime = Time.Now + Data.ReloadTime;
        CurrentAmmo = Data.MaxAmmo;
    }
}
