using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Weapon = Veyra.Config.Weapon;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace ServerTests;

/// Two players and a pistol with three rounds. What their games tell of shots and hits counts only as far as it can be so.
public sealed class FightTests : IDisposable
{
    const int Pistol = 10001, Pistols = 1, Flag = 7, Damage = 17;

    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Only_true_shots_hurt_and_only_whom_they_may()
    {
        await using var server = await GameServer.Start(options);
        Arm(server.Tables);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var shooter = await ada.EnterCity(await ada.Create("Ada"));
        var target = await bo.EnterCity(await bo.Create("Bo"));
        var muzzle = Over(shooter, 1.4f);
        var chest = Over(target, 1.2f);

        // Nobody fires what lies in his bag.
        Shoot(Hit());
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        await bo.Wait(frame => Of(frame, shooter)?.EquipProto is { ActiveWeaponCellIndex: 0, WeaponList: [{ Weapon.WeaponId: Pistol }] });

        // Two who keep the law can't hurt each other.
        Shoot(Hit());
        await bo.Wait(frame => frame.Event.Exists(happened => happened.Shot?.ShooterEntity == shooter.EntityId));
        await bo.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });

        // Hits without a shot, and others that can't be.
        var faults = new Action<HitData>[]
        {
            static hit => hit.WeaponId = 20001, static hit => hit.FirePosition!.X += 30, static hit => hit.HitPosition!.Z += 9,
            static hit => hit.HitPosition!.Y = float.NaN, static hit => hit.BodyPart = 9, static hit => hit.HitType = 3,
            hit => hit.AttackEntity = target.EntityId,
        };
        foreach (var fault in faults)
        {
            var hit = Hit();
            fault(hit);
            ada.Tell(SceneCmd.Action, new ActionReq { Action = new(), HitData = { hit } });
        }
        var true1 = Hit();
        true1.Damage = 5000;
        Shoot(true1);
        var first = await bo.Wait(frame => HealthOf(frame) is < 100);
        Assert.Equal(100 - Damage, HealthOf(first));
        Assert.Contains(first.Event, happened => happened.Hit is { Damage: Damage });

        // The last round, to the head, twice: it is one hit. Then the magazine is empty until it is changed.
        var head = Hit();
        head.BodyPart = 0;
        Shoot(head, head);
        Assert.Equal(100 - 3 * Damage, HealthOf(await bo.Wait(frame => HealthOf(frame) is < 100 - Damage)));
        Shoot(Hit());
        await ada.Ask(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq())).Kind);
        await Task.Delay(300);
        Shoot(Hit());
        Assert.Equal(100 - 4 * Damage, HealthOf(await bo.Wait(frame => HealthOf(frame) is < 100 - 3 * Damage)));

        void Shoot(params HitData[] hits)
        {
            var upload = new ActionReq { Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } } };
            foreach (var hit in hits)
                upload.HitData.Add(hit);
            ada.Tell(SceneCmd.Action, upload);
        }

        HitData Hit() => new()
        {
            AttackEntity = shooter.EntityId, TargetEntity = target.EntityId, WeaponId = Pistol, HitType = 1, BodyPart = 1,
            FirePosition = new() { X = muzzle.X, Y = muzzle.Y, Z = muzzle.Z }, HitPosition = new() { X = chest.X, Y = chest.Y, Z = chest.Z },
        };

        double? HealthOf(FrameDataUpdate frame) => Of(frame, target)?.GasInfo?.AttributeList
            .Find(static attribute => attribute.Key == ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)?.CurrentValue;
    }

    static PlayerDataUpdate? Of(FrameDataUpdate frame, EnterSceneRes scene) => frame.Players.Find(player => player.EntityId == scene.EntityId);

    static Vector3 Over(EnterSceneRes scene, float height)
    {
        var place = scene.SelfInfo!.Transform!.Position!;
        return new Vector3(place.X, place.Y + height, place.Z);
    }

    /// A city in which nobody sells weapons gives one to each.
    static void Arm(Tables tables)
    {
        tables.ShopGood.Clear();
        tables.Weapon[Pistol] = new Weapon { id = Pistol, itemId = 2001, weaponType = ConfigEnum.WeaponType.Remote };
        tables.ItemBase[2001] = new ItemBase { id = 2001, itemFlags = [Flag] };
        tables.QuickActionSlot[Pistols] = new QuickActionSlot { id = Pistols, requiredFlags = [Flag] };
        tables.Gun[Pistol] = new Gun { id = Pistol, defaultAppendixId = 1, bulletId = [2101], bulletType = ConfigEnum.BulletType.NormalBullet };
        var numbers = new Dictionary<int, float>();
        foreach (var (property, value) in new[] { (Property.BulletVolume, 3f), (Property.AttackSpeed, 50), (Property.Range, 100), (Property.AttackDamage, Damage) })
        {
            tables.WeaponAppendixFunc[(int)property] = new WeaponAppendixFunc { id = (int)property, effectType = property };
            numbers[(int)property] = value;
        }
        tables.GunAppendix[1] = new GunAppendix { id = 1, function = numbers };
    }
}
