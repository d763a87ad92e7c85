using CitySim.Damage;
using CitySim.Npcs;
using CitySim.Traffic;
using CitySim.Weapons;

namespace CitySim.Gameplay;

/// What lasts of the player's band while its bodies come and go.
public sealed class PlayerSession(EntityWorld world)
{
    const int InitialPlayerHealth = 9999, InitialBandHealth = 4;

    static readonly WeaponType[] guns = [WeaponType.Revolver, WeaponType.TommyGun];

    GlobalSessionPlayerData saved = new([]);

    public GlobalSessionPlayerData CurrentSessionData { get; private set; } = new([]);

    /// The player has both guns, each of the others one by chance.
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

    /// In another world, with what they had there.
    public void Resume(GlobalSessionPlayerData data)
    {
        CurrentSessionData = data.Copy();
        SaveSessionState();
    }

    public void SaveSessionState() => saved = CurrentSessionData.Copy();

    /// As it was when it was saved. Nobody has a body then.
    public void ResetSessionState() => CurrentSessionData = saved.Copy();

    /// With a full magazine. False for a second one of its kind.
    public static bool TryToAddItem(CharacterSessionData character, WeaponType gun) =>
        character.Items.TryAdd(gun, WeaponData.Of(gun).MaxAmmo);

    public CharacterSessionData? GetSessionByNpc(Entity npc) =>
        CurrentSessionData.Characters.Find(one => !npc.IsNone && one.WorldNpcRef == npc);

    /// The body gets his health and his gun.
    public void LinkNpc(Entity npc, CharacterSessionData character)
    {
        character.WorldNpcRef = npc;
        world.Add(npc, new HealthComponent(character.CurrentHealth));
        SelectWeapon(character, character.CurrentSelectedWeapon);
    }

    /// Before a body goes. False when it is nobody's.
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

    /// False for a gun that he hasn't got.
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

    /// By the number on a key: 0 puts all guns away, the others take out that one of his own. False when he hasn't so many.
    public bool TryToSelectWeapon(CharacterSessionData character, int number)
    {
        if (number > character.Items.Count)
            return false;
        HideWeapons(number == 0);
        return number == 0 || SelectWeapon(character, character.Items.Keys.ElementAt(number - 1));
    }

    /// All of them put their guns away, or take them out.
    public void HideWeapons(bool hidden)
    {
        CurrentSessionData.WeaponIsHidden = hidden;
        foreach (var one in CurrentSessionData.Characters)
            if (world.Has<WeaponComponent>(one.WorldNpcRef))
                world.Switch<WeaponComponent>(one.WorldNpcRef, !hidden);
    }

    /// A wreck is no car any more.
    public void SaveLastCarData(Entity car) => CurrentSessionData = CurrentSessionData with
    {
        CarData = world.TryRead<HealthComponent>(car, out var health) && health.IsAlive
            ? new CarData(world.Read<CarModelComponent>(car).Value, health.Value, world.Read<LocalTransform>(car)) : null,
    };
}
