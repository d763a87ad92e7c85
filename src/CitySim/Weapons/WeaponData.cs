namespace CitySim.Weapons;

/// <summary>
/// Data of a type of weapon: seconds between two shots, seconds to reload, and the greatest deviation of a shot in radians.
/// </summary>
public sealed record WeaponData(int MaxAmmo, float FireRate, float ReloadTime, float Spread)
{
    public static WeaponData Of(WeaponType type) => type switch
    {
        WeaponType.Revolver => new(6, 1.3f, 3, 0.2f),
        WeaponType.TommyGun => new(12, 0.4f, 5, 0.35f),
        _ => new(0, 1, 1, 0),
    };
}
