using CitySim.Damage;
using CitySim.Npcs;
using CitySim.Traffic;
using CitySim.Weapons;

namespace CitySim.Gameplay;

/// <summary>Keeps the data of the player and the companions while their entities are created and removed.</summary>
public sealed class PlayerSession(EntityWorld world)
{
    const int InitialPlayerHealth = 9999, InitialBandHealth = 4;

    /// <summary>All weapons. As an item, each has its index as id.</summary>
    static readonly WeaponType[] guns = [WeaponType.Revolver, WeaponType.TommyGun];

    GlobalSessionPlayerData saved = new([]);

    public GlobalSessionPlayerData CurrentSessionData { get; private set; } = new([]);

    /// <summary>Starts a new session. The player gets both weapons, each companion a random one.</summary>
    public void Begin(PlayerSpawnDataConfig config)
    {
        var player = new CharacterSessionData { CurrentHealth = InitialPlayerHealth, CurrentSelectedWeapon = guns[0] };
        foreach (var gun in guns)
            TryToAddItem(player, gun);
        List<CharacterSessionData> all = [player];
        while (all.Count < config.BandSize)
        {
            var one = new CharacterSessionData { CurrentHealth = InitialBandHealth,
                CurrentSelectedWeapon = guns[world.Random.Next(guns.Length)] };
            TryToAddItem(one, one.CurrentSelectedWeapon);
            all.Add(one);
        }
        CurrentSessionData = new(all, config.CarModel is { } model ? new CarData(model, InitialPlayerHealth, default) : null);
        SaveSessionState();
    }

    /// <summary>Continues with data from another world.</summary>
    public void Resume(GlobalSessionPlayerData data)
    {
        CurrentSessionData = data.Copy();
        SaveSessionState();
    }

    public void SaveSessionState() => saved = CurrentSessionData.Copy();

    /// <summary>Restores the last saved state, without entities.</summary>
    public void ResetSessionState() => CurrentSessionData = saved.Copy();

    /// <summary>Adds a weapon with a full magazine. Returns false if the character already has one of this type.</summary>
    public static bool TryToAddItem(CharacterSessionData character, WeaponType gun) =>
        character.Items.TryAdd(gun, WeaponData.Of(gun).MaxAmmo);

    /// <summary>
    /// Gives a character a weapon that lay in the city. One that the character already has is loaded. Returns false if there is no weapon
    /// with this id.
    /// </summary>
    internal bool TakeWeapon(CharacterSessionData character, int id)
    {
        if ((uint)id >= guns.Length)
            return false;
        var gun = guns[id];
        if (TryToAddItem(character, gun))
            return true;
        character.Items[gun] = WeaponData.Of(gun).MaxAmmo;
        if (world.TryRead<WeaponComponent>(character.WorldNpcRef, out var held) && held.Weapon.Type == gun)
            held.Weapon.Reload();
        return true;
    }

    public CharacterSessionData? GetSessionByNpc(Entity npc) =>
        CurrentSessionData.Characters.Find(one => !npc.IsNone && one.WorldNpcRef == npc);

    /// <summary>Links a character to its entity, which gets the health and weapon.</summary>
    public void LinkNpc(Entity npc, CharacterSessionData character)
    {
        character.WorldNpcRef = npc;
        world.Add(npc, new HealthComponent(character.CurrentHealth));
        SelectWeapon(character, character.CurrentSelectedWeapon);
    }

    /// <summary>Saves health and ammunition before an entity is removed. Returns false if it is no character of this session.</summary>
    public bool SaveNpcData(Entity npc)
    {
        if (GetSessionByNpc(npc) is not { } character)
            return false;
        if (world.Read<HealthComponent>(npc) is { IsAlive: true } health)
            character.CurrentHealth = health.Value;
        if (world.TryRead<WeaponComponent>(npc, out var held))
            character.Items[character.CurrentSelectedWeapon = held.Weapon.Type] = held.Weapon.CurrentAmmo;
        return true;
    }

    /// <summary>Changes the weapon. Returns false if the character doesn't have it.</summary>
    public bool SelectWeapon(CharacterSessionData character, WeaponType gun)
    {
        if (!character.Items.ContainsKey(gun))
            return false;
        if (world.Exists(character.WorldNpcRef))
        {
            if (world.Has<WeaponComponent>(character.WorldNpcRef))
                SaveNpcData(character.WorldNpcRef);
            world.Add(character.WorldNpcRef,
                new WeaponComponent(new Weapon(gun, new BulletEntityFactory(world), FactionType.Player, character.Items[gun])));
            world.Switch<WeaponComponent>(character.WorldNpcRef, !CurrentSessionData.WeaponIsHidden);
        }
        character.CurrentSelectedWeapon = gun;
        return true;
    }

    /// <summary>
    /// Handles a number key: 0 puts all weapons away, others select the weapon with that number. Returns false if there is no such weapon.
    /// </summary>
    public bool TryToSelectWeapon(CharacterSessionData character, int number)
    {
        if (number > character.Items.Count)
            return false;
        HideWeapons(number == 0);
        return number == 0 || SelectWeapon(character, character.Items.Keys.ElementAt(number - 1));
    }

    /// <summary>Lets all characters put their weapons away or take them out.</summary>
    public void HideWeapons(bool hidden)
    {
        CurrentSessionData.WeaponIsHidden = hidden;
        foreach (var one in CurrentSessionData.Characters)
            if (world.Has<WeaponComponent>(one.WorldNpcRef))
                world.Switch<WeaponComponent>(one.WorldNpcRef, !hidden);
    }

    /// <summary>Saves the player's car, unless it is destroyed.</summary>
    public void SaveLastCarData(Entity car) => CurrentSessionData = CurrentSessionData with
    {
        CarData = world.TryRead<HealthComponent>(car, out var health) && health.IsAlive
            ? new CarData(world.Read<CarModelComponent>(car).Value, health.Value, world.Read<LocalTransform>(car)) : null,
    };
}
