using CitySim.Damage;

namespace CitySim.Weapons;

/// <summary>A weapon with its magazine. The factory decides what kind of bullets it fires.</summary>
public sealed class Weapon(WeaponType type, IBulletFactory bullets, FactionType faction, int? ammo = null)
{
    double nextShootTime, endReloadTime;

    public WeaponType Type => type;

    public WeaponData Data { get; } = WeaponData.Of(type);

    public int CurrentAmmo { get; private set; } = ammo ?? WeaponData.Of(type).MaxAmmo;

    public bool IsReloading => Time.Now < endReloadTime;

    public bool CanShoot => !IsReloading && CurrentAmmo > 0 && Time.Now >= nextShootTime;

    /// <summary>Fires a shot. Returns false if the weapon isn't ready.</summary>
    public bool TryToShoot(Vector3 muzzle, Vector3 direction)
    {
        if (!CanShoot)
            return false;
        CurrentAmmo--;
        nextShootTime = Time.Now + Data.FireRate;
        bullets.SpawnBullet(faction, direction, muzzle);
        return true;
    }

    /// <summary>Starts to reload. The weapon can shoot again after the reload time.</summary>
    public void Reload()
    {
        if (IsReloading)
            return;
        endReloadTime = Time.Now + Data.ReloadTime;
        CurrentAmmo = Data.MaxAmmo;
    }
}
