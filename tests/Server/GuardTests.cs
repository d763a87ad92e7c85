/*
 * Plays one fight between a logged-in player and an armed guard on a server that runs inside the
 * test. The frames must show his weapon, his warning, his aim and then his first shot, in this
 * order. Two captured variables, the guard's entity id and the distance by which his aim is off,
 * carry the state between the waits and the local helpers. Afterwards the player reports hits on
 * herself and then on the guard, and the vitals on the server decide the result.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// Somebody guards a yard: he warns, misses, hits whom his own game says he has hit, and falls.
public sealed class GuardTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    /// <summary>
    /// xUnit calls this after the test method, whose await using has stopped the server by then.
    /// </summary>
    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task A_guard_warns_misses_first_and_can_be_beaten()
    {
        await using var server = await GameServer.Start(options);
        FightTests.Arm(server.Tables);
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        var start = scene.SelfInfo!.Transform!.Position!;
        var place = new Vector3(start.X, start.Y, start.Z);
        var post = place + new Vector3(0, 0, 8);
        lock (server.Universe.Door)
            server.Features.Get<Neighbours>().Add(new InitNpc { id = 1, position = post, npcId = 900 }, new Veyra.Config.Npc
            {
                id = 900, name = "Milo", tag = 1, baseHealth = 100, isHumanoid = true, weaponList = [FightTests.Pistol], suitList = [], fastReflexList = [],
                monsterAppearance = [1], serverBehaivorType = ConfigEnum.ServerBehaviorTree.NPGuard001,
            });
        var guard = 0ul;
        var beside = 0f;
        // His weapon is seen before he uses it, and nobody fires without a warning.
        await ada.Wait(frame =>
        {
            // The id is kept once the name was seen, so a later frame without BaseInfo doesn't
            // lose him.
            guard = frame.Npcs.Find(static npc => npc.BaseInfo?.Name == "Milo")?.EntityId ?? guard;
            return Seen(frame)?.EquipProto is { ActiveWeaponCellIndex: 0, WeaponList: [{ Weapon.WeaponId: FightTests.Pistol }] };
        });
        // NoShot comes first because it throws while beside is still 0, so a shot before the
        // warning fails the test.
        await ada.Wait(frame => NoShot(frame) && Seen(frame)?.AnimStateInfo is { AudioId: (int)ConfigEnum.Scenario.PlayerWarning });
        await ada.Wait(frame =>
        {
            // The aim is measured before NoShot looks at the same frame, so a frame with both aim
            // and shot passes. An offset of (0.6, 0, 0.8) gives the distance 1.
            if (Seen(frame)?.AnimStateInfo is { IsAim: true, FireTargetPos: { } offset } state && state.FireTargetEntity == scene.EntityId)
                beside = new Vector3(offset.X, offset.Y, offset.Z).Length();
            return !NoShot(frame);
        });
        Assert.InRange(beside, 0.5f, 1.2f);

        // Of one burst no more bullets hit than were fired, whatever a game says.
        for (var i = 0; i < 9; i++)
            ada.Tell(SceneCmd.Action, new ActionReq { Action = new(), HitData = { new HitData
            {
                AttackEntity = guard, TargetEntity = scene.EntityId, HitType = 1, BodyPart = 1, WeaponId = FightTests.Pistol, AttackerType = 1, Damage = 500,
                FirePosition = Of(post), HitPosition = Of(place),
            } } });
        await Task.Delay(300);
        var vitals = VitalsOf(server, scene.EntityId);
        // The loss must lie between 1.5 and 2.5 times FightTests.Damage, although the nine reports
        // claim 4500 in all.
        Assert.InRange(100 - vitals.Health, 3 * FightTests.Damage / 2.0, 5 * FightTests.Damage / 2.0);

        // He is shot down: seven hits at most, and all see him lie.
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = FightTests.Pistols });
        for (var round = 0; round < 3; round++)
        {
            for (var shot = 0; shot < 3; shot++)
            {
                // His place is read anew for each shot, since he may have moved and the reported
                // hit has to be where he stands.
                var target = server.Universe.City.Entities.Find<Veyra.Server.World.Npc>(guard)!.Place;
                ada.Tell(SceneCmd.Action, new ActionReq
                {
                    Action = new(), ShotData = { new ShotData { ShooterEntity = scene.EntityId, BulletNum = 1 } },
                    HitData = { new HitData { AttackEntity = scene.EntityId, TargetEntity = guard, WeaponId = FightTests.Pistol, HitType = 1, BodyPart = 1,
                        FirePosition = Of(place + Vector3.UnitY), HitPosition = Of(target + Vector3.UnitY) } },
                });
                await Task.Delay(60);
            }
            await ada.AskRaw(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
            await Task.Delay(1300);
        }
        Assert.True(server.Universe.City.Entities.Find<Veyra.Server.World.Npc>(guard)!.Vitals.IsDead);
        Assert.Equal(0u, server.Universe.City.Find(scene.EntityId)!.State.WantedStatusInfo!.WantedLevel);

        NpcDataUpdate? Seen(FrameDataUpdate frame) => frame.Npcs.Find(npc => npc.EntityId == guard);
        // True without a shot of his, false for a shot after his aim was measured; a shot before
        // that throws.
        bool NoShot(FrameDataUpdate frame) => frame.Event.Exists(happened => happened.Shot?.ShooterEntity == guard)
            ? beside > 0 ? false : throw new InvalidDataException("He fired at once.") : true;
    }

    static Vitals VitalsOf(GameServer server, ulong entity) => server.Universe.City.Find(entity)!.Vitals;

    static Veyra.Protocol.Vector3 Of(Vector3 place) => new() { X = place.X, Y = place.Y, Z = place.Z };
}
