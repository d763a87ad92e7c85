/*
 * Fires one bullet for each row of a table in the client's game, passes the client's report to the
 * server's side and compares both results with the row. The walls exist twice, as boxes for the
 * client and as prisms for the server, and have to match. The target exists twice as well: the
 * twin shows it to the client, and the ShotServer is told its place. The rows share one scene, so
 * each row arms both sides, places target and obstacle, fires, and removes the obstacle again
 * before it checks the report.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;
using Core.Ways;
using Engine.Entities;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The server must find the same target of a bullet as the game of the shooter.</summary>
public sealed class ShotTests
{
    const int Crouching = 4;

    /// <summary>
    /// Obstacle before the target: none, a wall up to the waist, a wall higher than a person, a pedestrian, or a car of the traffic.
    /// </summary>
    public enum Between { Nothing, LowWall, HighWall, Passer, Car }

    /// <summary>
    /// Aimed is the height above the ground at which the bullet is directed. Where Met is null, the
    /// bullet must hit nobody and the damage must be 0.
    /// </summary>
    static readonly (int Gun, int Slot, float Metres, float Aimed, bool Crouches, Between Between, BodyPartType? Met, double Harm)[] shots =
    [
        (10001, 1, 3, 1.2f, false, Between.Nothing, BodyPartType.Trunk, 17),
        (10001, 1, 20, 1.65f, false, Between.Nothing, BodyPartType.Head, 34),
        (20001, 4, 40, 0.72f, false, Between.Nothing, BodyPartType.ArmAndLeg, 9.8),
        (20001, 4, 90, 1.2f, false, Between.Nothing, BodyPartType.Trunk, 11.5),
        (50001, 2, 12, 1.65f, true, Between.Nothing, null, 0), (50001, 2, 12, 0.95f, true, Between.Nothing, BodyPartType.Trunk, 9),
        (10001, 1, 12, 1.3f, false, Between.LowWall, BodyPartType.Trunk, 17), (10001, 1, 12, 0.5f, false, Between.LowWall, null, 0),
        (40001, 6, 12, 1.3f, false, Between.HighWall, null, 0), (40001, 6, 60, 1.2f, false, Between.Nothing, BodyPartType.Trunk, 70),
        (20001, 4, 30, 1.2f, false, Between.Passer, null, 0), (20001, 4, 30, 0.9f, false, Between.Car, null, 0),
    ];

    /// <summary>Returns the direction of the target. Each kind of wall stands in its own direction, five metres ahead.</summary>
    static Vector3 WayTo(Between between) =>
        between switch { Between.LowWall => Vector3.UnitX, Between.HighWall => -Vector3.UnitX, _ => Vector3.UnitZ };

    [Fact]
    public void Server_and_client_agree_on_what_a_shot_hits()
    {
        var content = PictureTest.BuildContent();
        // The height is set to 0 because the server's prisms start at 0; the ground box below also
        // has its top there.
        var origin = Veyra.Server.World.City.FirstPlace with { Y = 0 };
        Stage.Open(320, 180);
        TestGround.Box(origin - new Vector3(0, 0.5f, 0), new Vector3(220, 1, 220));
        var solids = new SolidList(0, 0, 0, 0);
        foreach (var (between, height) in new[] { (Between.LowWall, 1.2f), (Between.HighWall, 3) })
        {
            // The middle is at half the height, so the box reaches from 0 to the full height, as
            // the prism does.
            var middle = origin + WayTo(between) * 5 + new Vector3(0, height / 2, 0);
            TestGround.Box(middle, new Vector3(0.6f, height, 4));
            var (left, right) = (middle.X - 0.3f, middle.X + 0.3f);
            var outline = new Outline(
                [new(left, middle.Z - 2), new(right, middle.Z - 2), new(right, middle.Z + 2), new(left, middle.Z + 2)]);
            solids.Prisms.Add(new SolidPrism(outline, 0, height, IsWater: false));
        }
        TestGround.Enter(content, origin + new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(NetManager.CreateInstance(), ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        var twin = new Twin(0);
        var streets = DefaultWorldUtils.CreateWorld();
        using var there = new ShotServer(solids, origin);

        foreach (var shot in shots)
        {
            there.Arm(shot.Gun, shot.Slot);
            Shooting.Give(shot.Gun, 5, 12);
            var way = WayTo(shot.Between);
            var target = origin + way * shot.Metres;
            there.Put(target);
            // The twin is told its place and posture again and again while time passes. The number
            // for crouching goes above the lower 16 bits.
            TestGround.Hold("", 0.7, () => twin.Tell((target, default, shot.Crouches ? Crouching << 16 : 0)));
            var inTheWay = PutIntoStreets(streets, shot.Between, origin + way * shot.Metres / 2);
            var gun = TestGround.Player.WeaponComp.Gun!;
            // The bullet starts half a metre ahead at a height of 1.4. Aimed at 1.3 over 12
            // metres, it passes the low wall at about 1.36, above its 1.2; aimed at 0.5, it gets
            // there at about 1.05 and is stopped.
            var muzzle = origin + way * 0.5f + Vector3.UnitY * 1.4f;
            // The bullet is started directly and not by the trigger, so the round is taken from
            // the magazine here.
            gun.Gun.Magazine.FireOnce();
            Bullet.Fire(gun, muzzle, Vector3.Normalize(target + Vector3.UnitY * shot.Aimed - muzzle));
            // The bullet needs time to fly before the report is collected, and the target must
            // stay in place meanwhile.
            TestGround.Hold("", 0.5, () => twin.Tell((target, default, shot.Crouches ? Crouching << 16 : 0)));
            // Otherwise the obstacle of this row would still stand in the streets for the next
            // one.
            streets.Destroy(inTheWay);

            var told = TestGround.Player.CollectAndUploadData()!;
            // Only the first hit counts; a report without hits gives null, which is what rows
            // without a hit expect.
            var met = told.HitData.Count == 0 ? null : (BodyPartType?)told.HitData[0].BodyPart;
            Assert.True(shot.Met == met, $"{shot}: the bullet hits {met?.ToString() ?? "nobody"}.");
            var (harm, rounds) = there.Judge(told);
            Assert.True(Math.Abs(shot.Harm - harm) < 0.1, $"{shot}: the server's damage is {harm}.");
            Assert.Equal(1, rounds);
        }
        DefaultWorldUtils.DisposeWorld();
    }

    /// <summary>
    /// Creates an entity for every row, so the caller can destroy it without asking. With no
    /// obstacle or a wall it has only a place and the tag; a passer gets a type, and a car gets
    /// bounds and data for hits.
    /// </summary>
    static Entity PutIntoStreets(EntityWorld streets, Between between, Vector3 place)
    {
        var entity = streets.Create();
        streets.Add(entity, new LocalTransform(place, Quaternion.Identity));
        streets.Add<AliveTag>(entity);
        if (between is Between.Passer)
            streets.Add(entity, new NpcTypeComponent(NpcType.Npc));
        if (between is Between.Car)
        {
            streets.Add(entity, new BoundsComponent(new Vector3(0, 0.7f, 0), new Vector3(0.9f, 0.7f, 2.2f)));
            streets.Add(entity, new CarHitReactionData());
        }
        return entity;
    }
}
