/*
 * Drives neighbours through their reactions on a server whose time moves in steps, and checks what
 * a player's client is told about them. Each test starts its own server from the shared options,
 * adds the table rows it needs, places people around corner, and then causes something by a client
 * message or by calling the world directly. Changes to the running world are made while holding
 * server.Universe.Door. Results are mostly awaited with ada.Wait, which looks at one frame after
 * another, or with server.StepUntil, which is given a limit in seconds.
 */
using System.Text.Json;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;
using Npc = Veyra.Server.World.Npc;

namespace ServerTests;

/// <summary>The city's neighbours, and how they react to a player's actions. The player is a client without a game.</summary>
public sealed class NeighbourTests : IDisposable
{
    const int Rifle = 20001, Fighting = ConfigConst.GameplayFlag.GAS_STATE_FIGHT_COMBAT;

    static readonly Vector3 corner = new(5000, 0, 5000);

    readonly TurningClock clock = new();
    readonly ServerOptions options;

    /// <summary>
    /// The expected reaction to each event, in the order of <see cref="Temper"/>: a gesture, or how the neighbour leaves.
    /// </summary>
    static readonly Dictionary<string, string[]> table = new()
    {
        ["greeted"] = ["Greet", "Greet", "ShakeHead", "Greet", "Greet"],
        ["run into"] = ["Apologise", "ShakeHead", "Scold", "Scold", "Scold"],
        ["run into, and nobody tells the end"] = ["Apologise", "ShakeHead", "Scold", "Scold", "Scold"],
        ["pushed"] = ["walks", "Scold", "PushBack", "hits", "PushBack"],
        ["pushed again"] = ["runs", "walks", "hits", "hits", "hits"],
        ["hit"] = ["runs", "walks", "hits", "hits", "hits"],
        ["a bottle breaks beside them"] = ["runs", "walks", "Scold", "hits", "Scold"],
        ["fight nearby"] = ["runs", "runs", "runs", "LookRound", "runs"],
        ["dance"] = ["ShakeHead", "Laugh", "ShakeHead", "LookRound", "Laugh"],
        ["slow car"] = ["walks home", "ShakeHead", "Scold", "Scold", "ShakeHead"],
        ["fast car"] = ["runs", "ShakeHead", "Scold", "Scold", "Scold"],
        ["pulled out of his car"] = ["runs", "Scold", "Scold", "hits", "CallHelp"],
        ["given what he likes"] = ["Take", "Take", "Take", "Take", "Take"],
        ["given what he doesn't like"] = ["Refuse", "Refuse", "Refuse", "Refuse", "Refuse"],
        ["shot nearby"] = ["runs", "runs", "runs", "runs", "runs"],
        ["a bullet strikes beside them"] = ["runs", "runs", "runs", "runs", "runs"],
        ["aimed at"] = ["cowers", "cowers", "walks", "Scold", "runs"],
    };

    /// <summary>
    /// Translates the AnimId of a frame into the words used in the table. An id that is missing
    /// here is no error: Bother then judges the neighbour by state and movement.
    /// </summary>
    static readonly Dictionary<int, string> gestures = new()
    {
        [1] = "Greet", [2] = "Apologise", [3] = "ShakeHead", [4] = "Scold", [5] = "LookRound", [6] = "CallHelp", [7] = "Laugh",
        [9] = "hits", [10] = "PushBack", [171] = "Take", [172] = "Refuse",
    };

    /// <summary>Creates a server without tables, so that the ground is empty and nobody lives there.</summary>
    public NeighbourTests()
    {
        var folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
        // The same empty folder serves as data and package folder. A test that needs covers or
        // posts writes them there before it starts the server. SteppedBy ties the server to the
        // test's clock, so that tests can advance it with Step and StepUntil.
        options = new ServerOptions(folder) { GamePort = 0, WebPort = 0, PackageFolder = folder }.SteppedBy(clock);
    }

    /// <summary>
    /// Each test holds its server in an await using, so the server has stopped before xUnit calls
    /// this and the folder is deleted.
    /// </summary>
    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Each_temper_reacts_in_its_own_way_and_walks_on()
    {
        await using var server = await GameServer.Start(options);
        server.Tables.VehicleBase[1] = Saloon;
        foreach (var gift in new[] { 101, 102 })
            server.Tables.Item[gift] = new Veyra.Config.Item { id = gift, itemType = ConfigEnum.ItemType.Handhold };
        // The tempers share one server and are tried one after another. The number of a temper is
        // also its column in the table, its key in Tables.Npc and its strip of ground.
        foreach (var temper in Enum.GetValues<Temper>())
            await Bother(server, (int)temper);
    }

    /// <summary>
    /// Goes through the rows of the table for one temper. Each row gets a fresh neighbour, a second
    /// one as possible victim, and sometimes a car; Do causes the event, and the frames that follow
    /// are translated into words until the expected one turns up.
    /// </summary>
    static async Task Bother(GameServer server, int temper)
    {
        var name = Enum.GetName((Temper)temper)!;
        // Door is the lock for the universe. The server may already be running on behalf of an
        // earlier temper, so the row is added under it.
        lock (server.Universe.Door)
            server.Tables.Npc[temper] = Somebody(temper, name);
        using var ada = await Player.Login(server, name);
        var scene = await ada.EnterCity(await ada.Create(name));
        var all = new List<Npc>();
        foreach (var (happening, answers) in table)
        {
            // The list grows by two for each row, so neighbours stand 30 apart: the first at X
            // 5000, the second at 5030. Tempers are 400 apart along Z. This keeps one row's event
            // away from the others.
            var place = corner + new Vector3(all.Count * 15, 0, temper * 400);
            Npc npc, victim;
            Veyra.Server.World.Vehicle? car = null;
            lock (server.Universe.Door)
            {
                var people = server.Features.Get<Neighbours>();
                npc = people.Put(server.Universe.City, name, place, 0);
                // Only a fight needs the victim close by, at a distance of 5. Otherwise it stands
                // 500 away, beyond the last row at 480, and takes no part.
                victim = people.Put(server.Universe.City, name, place + new Vector3(happening == "fight nearby" ? 5 : 500, 0, 0), 0);
                all.AddRange([npc, victim]);
                // Matches three rows: the slow car, the fast car and the driver who is pulled out.
                // A new row whose name ends in "car" gets a vehicle too.
                if (happening.EndsWith("car"))
                {
                    car = server.Features.Get<Vehicles>().Put(server.Universe.City, 1, place + new Vector3(2, 0, 0));
                    if (happening == "fast car")
                        car.Move(car.Place, default, new Vector3(0, 0, 14), server.Universe.Now);
                    else if (happening == "pulled out of his car")
                        car.Seats[0].Take(npc);
                }
                // Neighbours may have hit Ada in earlier rows, so she is healed. Then she is put
                // one unit from the person she deals with, which is the victim in a fight.
                var citizen = server.Universe.City.Find(scene.EntityId)!;
                citizen.Vitals.Heal();
                citizen.Scene.Put(citizen, (happening == "fight nearby" ? victim : npc).Place + Vector3.UnitZ, default, 0, 0);
            }
            // Nothing may happen before the neighbour has appeared in Ada's frames, or the first
            // reaction could precede what she is told.
            await ada.Wait(frame => Find(frame, npc) != null);
            // The server limits how often a player can push and hit, so wait a second.
            server.Step(30);
            Do(happening, npc.Entity, victim.Entity, car?.Entity ?? scene.EntityId);
            var seen = new List<string>();
            var since = server.Universe.Now;
            // Collects the reactions from one frame after another and ends once the expected one
            // is among them. Others may come first; the message of the assertion lists them if the
            // expected one is still lacking after 60 on the server's clock.
            await ada.Wait(frame =>
            {
                Assert.True(server.Universe.Now - since < 60,
                    $"The neighbour's reactions to '{happening}' lack the expected one: {string.Join(", ", seen)}");
                if (Find(frame, npc) is not { } told)
                    return false;
                // A known gesture wins over movement: AnimId 4 gives "Scold" even if the neighbour
                // is walking. Without one, Shiver means cowering, and a forward input of 0.5 or 1
                // means walking or running. Anything else adds an empty word, which matches no
                // answer.
                if (told.AnimStateInfo is { } body)
                    seen.Add(gestures.GetValueOrDefault(body.AnimId) ?? (body.MonsterState == NpcState.Shiver ? "cowers"
                        : body.InputXy?.Y switch { 0.5f => "walks", 1 => "runs", _ => "" }));
                // WeakControl counts as going home only after a body state has been seen. A
                // neighbour who is reported in that state before reacting would otherwise pass at
                // once.
                if (told.MonsterInfo is { SyncState: NpcSyncState.WeakControl } && seen.Count > 0)
                    seen.Add("walks home");
                return seen.Contains(answers[temper]);
            });
            // The client reports the end of a reflex that is already over. That must have no effect.
            ada.Tell(SceneCmd.ExitFastReflex, new ExitFastReflexReq { ReflexEntity = npc.Entity });
            // The wait accepts additional reactions, so a blow from a temper that should not
            // strike has to be ruled out separately.
            if (answers[temper] != "hits")
                Assert.DoesNotContain("hits", seen);
            // A neighbour who is hit no longer enjoys a gift.
            if (answers[temper] == "Take")
            {
                // Giving sets Held, and the blow must clear it within three seconds.
                Hit(npc.Entity);
                await server.StepUntil(() => npc.Held == 0, seconds: 3);
            }
        }
        // Neighbours stop fighting when the player has gone, and go home.
        lock (server.Universe.Door)
        {
            // Ada moves to a spot 60 away from the corner of this strip on both axes. Victims are
            // in the list as well, so they too must return to WeakControl.
            var citizen = server.Universe.City.Find(scene.EntityId)!;
            citizen.Scene.Put(citizen, corner + new Vector3(60, 0, 60 + temper * 400), default, 0, 0);
        }
        await server.StepUntil(() => all.All(static npc => npc.Control == NpcSyncState.WeakControl), seconds: 300);

        // Causes the event that the table names. The cases must match the table's keys: a name
        // without a case does nothing, and the wait in Bother then fails for lack of a reaction.
        void Do(string happening, ulong npc, ulong victim, ulong cause)
        {
            switch (happening)
            {
                case "greeted":
                    // The reply is not awaited; success is judged by the neighbour's reaction in
                    // the frames.
                    ada.AskRaw(SceneCmd.StartInteractToNpc, new StartInteractToNpcReq { InteractedEntity = npc }).Forget();
                    break;
                case "run into":
                    Startle(npc, FastReflexType.Collision, ends: true);
                    break;
                case "run into, and nobody tells the end":
                    Startle(npc, FastReflexType.Collision, ends: false);
                    break;
                case "pushed":
                    Push(npc);
                    break;
                case "pushed again":
                    Push(npc);
                    Push(npc);
                    break;
                case "hit":
                    Hit(npc);
                    break;
                case "a bottle breaks beside them":
                    Startle(npc, FastReflexType.Fear, ends: true);
                    break;
                case "fight nearby":
                    Hit(victim);
                    break;
                case "dance":
                    Startle(npc, FastReflexType.PlayerDance, ends: false);
                    break;
                case "slow car" or "fast car":
                    // Slow and fast cars are reported by the same message with the car as cause.
                    // The difference lies in the motion that Bother gave the car before.
                    Startle(npc, FastReflexType.CrashDodge, ends: true, cause);
                    break;
                case "pulled out of his car":
                    ada.AskRaw(SceneCmd.PullFromVehicle, new PullFromVehicleReq { VehicleEntity = cause }).Forget();
                    break;
                case "shot nearby":
                    Startle(npc, FastReflexType.HearGunshot, ends: true);
                    break;
                case "a bullet strikes beside them":
                    // Ada's client sends no shot in this test, so the time of her last one is set
                    // by hand before the bullet is reported.
                    lock (server.Universe.Door)
                        server.Universe.City.Find(scene.EntityId)!.FiredAt = server.Universe.Now;
                    ada.Tell(SceneCmd.UploadAmbientData,
                        new UploadAmbientDataReq { ReqEntity = npc, DataType = AmbientDataType.BulletHitNearby });
                    break;
                case "aimed at":
                    // No message is sent here. Ada gets a weapon in her active cell, and her
                    // entity is entered directly in the neighbour's list of those who aim at him.
                    lock (server.Universe.Door)
                    {
                        var citizen = server.Universe.City.Find(scene.EntityId)!;
                        citizen.State.EquipProto!.WeaponList.Add(new WeaponCellInfo { Weapon = new() });
                        citizen.State.EquipProto.ActiveWeaponCellIndex = 0;
                        server.Universe.City.Entities.Find<Npc>(npc)!.State.PersonStatus!.AimEntityList.Add(scene.EntityId);
                    }
                    break;
                case "given what he likes":
                    Give(npc, cell: 0);
                    break;
                case "given what he doesn't like":
                    Give(npc, cell: 1);
                    break;
            }
        }

        // Reports a neighbour's reflex. Each message is sent twice, which must have the same effect as once.
        void Startle(ulong npc, FastReflexType why, bool ends, ulong cause = 0)
        {
            for (var i = 0; i < 2; i++)
                ada.Tell(SceneCmd.EnterFastReflex,
                    new FastReflexReq { ReflexEntity = npc, InduceReflexEntity = cause, StressResponseType = why });
            // With ends set to false no end is reported at all. The two "run into" rows expect
            // equal answers, so the reaction must not depend on this message.
            for (var i = 0; ends && i < 2; i++)
                ada.Tell(SceneCmd.ExitFastReflex, new ExitFastReflexReq { ReflexEntity = npc });
        }

        // The cell is first made the one in hand and then given away, so the order of the two
        // messages matters.
        void Give(ulong npc, int cell)
        {
            ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = cell });
            ada.AskRaw(SceneCmd.GiveHandholdToNpc, new GiveHandholdToNpcReq { HandholdCellIndex = cell, NpcEntity = npc }).Forget();
        }

        void Push(ulong npc)
        {
            var push = new HitData { AttackEntity = scene.EntityId, TargetEntity = npc, HitType = 2, CellIndex = 1 };
            ada.Tell(SceneCmd.Action, new ActionReq { Action = new(), HitData = { push } });
        }

        void Hit(ulong npc) => ada.Tell(SceneCmd.KeyFrameEventCollision,
            new KeyFrameEventCollisionReq { OwnerEntity = scene.EntityId, CollisionEntity = npc, KeyFrameName = "Attack1" });
    }

    /// <summary>A neighbour hides from a shot, but a second one hits. Another neighbour is killed at once on the daily round.</summary>
    [Fact]
    public async Task Neighbours_leave_their_cover_when_hit_and_lie_where_they_died()
    {
        // The file must exist before the server starts. It describes one low cover 2 units from
        // the corner along Z; the neighbour stands at 1 and the player at -4, so the cover lies on
        // the far side of him.
        File.WriteAllText(Path.Combine(options.PackageFolder, "City.covers"),
            JsonSerializer.Serialize(new[]
            {
                new { X = corner.X, Y = corner.Y, Z = corner.Z + 2, Turn = 180, IsHigh = false, IsLeft = false },
            }));
        await using var server = await GameServer.Start(options);
        server.Tables.Npc[0] = Somebody((int)Temper.Calm);
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        Npc hiding, walking;
        lock (server.Universe.Door)
        {
            var (city, people) = (server.Universe.City, server.Features.Get<Neighbours>());
            var citizen = city.Find(scene.EntityId)!;
            city.Put(citizen, corner - 4 * Vector3.UnitZ, default, 0, 0);
            hiding = people.Put(city, "Somebody", corner + Vector3.UnitZ, 0);
            walking = people.Put(city, "Somebody", corner + 20 * Vector3.UnitX, 0);
            ((NeighbourMind)hiding.Mind!).Meet(Happening.ShotNear, citizen);
        }
        await ada.Wait(frame => Find(frame, hiding)?.AnimStateInfo?.MonsterState == NpcState.Shelter);
        lock (server.Universe.Door)
        {
            // Somebody has 100 health: 10 only wounds the one in cover, while 200 kills the walker
            // at once.
            hiding.Vitals.Hurt(new Harm(HarmKind.Shot, 10, scene.EntityId));
            walking.Vitals.Hurt(new Harm(HarmKind.Shot, 200, scene.EntityId));
        }
        var (hasRisen, hasStopped) = (false, false);
        // Both conditions may come true in different frames, so each is remembered with |=. The
        // single & is needed: with && the second would not be looked at until the first is true,
        // and its frame could be missed.
        await ada.Wait(frame => (hasRisen |= Find(frame, hiding)?.AnimStateInfo is { MonsterState: NpcState.Stand, InputXy.Y: > 0 })
            & (hasStopped |= Find(frame, walking) is { Status.IsDead: true, MonsterInfo.SyncState: NpcSyncState.Override }));
    }

    [Fact]
    public async Task A_dog_waits_beside_its_dead_owner_and_then_follows_another()
    {
        await using var server = await GameServer.Start(options);
        // Two rows that differ in tag and name. The name contains the tag, so that Put can ask for
        // a person or for the dog.
        foreach (var (number, tag) in new[] { (0, 1), (1, Npc.Dog) })
        {
            server.Tables.Npc[number] = Somebody(number, $"Walker {tag}");
            (server.Tables.Npc[number].tag, server.Tables.Npc[number].trafficGnerateType) = (tag, ConfigEnum.NpcGenerateType.MoveNpc);
        }
        Npc owner, next, dog;
        lock (server.Universe.Door)
        {
            var (city, people) = (server.Universe.City, server.Features.Get<Neighbours>());
            owner = people.Put(city, "Walker 1", corner, 0);
            next = people.Put(city, "Walker 1", corner + 30 * Vector3.UnitX, 0);
            // The dog starts 5 from its owner and 25 from the next walker, so the owner is the
            // nearer one. The owner dies under the same lock, before the test steps the server.
            dog = people.Put(city, $"Walker {Npc.Dog}", corner + 5 * Vector3.UnitX, 0);
            next.TakeOver();
            owner.Vitals.Hurt(new Harm(HarmKind.Shot, 200));
        }
        // The order is part of the test: the dog must first come within 2 of the dead owner and
        // only then of the other walker.
        foreach (var person in new[] { owner, next })
            await server.StepUntil(() => Vector3.Distance(dog.Place, person.Place) < 2, seconds: 60);
    }

    [Fact]
    public async Task Guards_shoot_at_intruders_and_a_companion_shoots_back()
    {
        await using var server = await GameServer.Start(options);
        server.Tables.Npc[0] = Somebody();
        server.Tables.Weapon[Rifle] = new Veyra.Config.Weapon { id = Rifle, itemId = 2003, weaponType = ConfigEnum.WeaponType.Remote };
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        var other = await bo.EnterCity(await bo.Create("Bo"));
        Recruit guard;
        lock (server.Universe.Door)
        {
            foreach (var entity in new[] { scene.EntityId, other.EntityId })
            {
                var citizen = server.Universe.City.Find(entity)!;
                citizen.Scene.Put(citizen, corner, default, 0, 0);
            }
            guard = server.Features.Get<Neighbours>()
                .Hire(server.Universe.City, "Somebody", corner + new Vector3(0, 0, 15), 180, Side.Rivals, Rifle);
            // OnlyFor holds player ids, not entity ids. It makes the guard exist for Ada alone,
            // though Bo stands on the same spot; the last assertion of the test checks that Bo is
            // not shown him.
            guard.Body.OnlyFor = new HashSet<ulong> { scene.PlayerId };
            // Bo shoots beside the guard, whom he can't see.
            server.Features.Get<Neighbours>()
                .Alarm(server.Universe.City, guard.Body.Place, server.Universe.City.Find(other.EntityId)!, what: Happening.ShotNear);
            // Nor does the guard attack a companion whom only Bo sees.
            server.Features.Get<Neighbours>().Hire(server.Universe.City, "Somebody", corner + new Vector3(0, 0, 12), 0, Side.Players)
                .Body.OnlyFor = new HashSet<ulong> { other.PlayerId };
        }
        var shots = 0;
        // Counts the guard's shots up to and including the frame in which Ada is hit. At least 4
        // are expected, so a guard who hits at once fails the test.
        await ada.Wait(frame =>
        {
            shots += frame.Event.Count(happened => happened.Shot?.ShooterEntity == guard.Body.Entity);
            return frame.Event.Exists(happened => happened.Hit?.TargetEntity == scene.EntityId);
        });
        Assert.Contains(guard.Body.State.GasInfo!.GameplayFlagList, static flag => flag.Flag == Fighting);
        // The first shots miss.
        Assert.InRange(shots, 4, 100);
        // Only this client reports that a car has hit the guard. He looks for a better place.
        var stood = guard.Body.Place;
        ada.Tell(SceneCmd.Action, new ActionReq
            { HitData = { new HitData { AttackEntity = guard.Body.Entity, TargetEntity = scene.EntityId, HitType = 1 } } });
        await ada.Wait(_ => Vector3.Distance(guard.Body.Place, stood) > 1);
        lock (server.Universe.Door)
        {
            // Ada and Bo were put on the same spot, so only the restriction to Ada explains why
            // she alone has lost health.
            Assert.True(server.Universe.City.Find(scene.EntityId)!.Vitals.Health < 100);
            Assert.Equal(100, server.Universe.City.Find(other.EntityId)!.Vitals.Health);
            var mate = server.Features.Get<Neighbours>()
                .Hire(server.Universe.City, "Somebody", corner + new Vector3(3, 0, 0), 0, Side.Players, Rifle);
            mate.Follow(server.Universe.City.Find(scene.EntityId)!);
            // Ada must survive while the companion fights. The blow names the companion as its
            // source and leaves the guard at most 60 of his 100 health, so his death has to come
            // from what follows.
            server.Universe.City.Find(scene.EntityId)!.Vitals.IsInvincible = true;
            guard.Body.Vitals.Hurt(new Harm(HarmKind.Blow, 40, mate.Body.Entity));
        }
        await ada.Wait(frame => frame.Event.Exists(happened => happened.Kill is { FinalHitData.HitPosition: not null } kill
            && kill.DeadEntity == guard.Body.Entity));
        Assert.True(guard.Body.HasDied);
        Assert.Empty(guard.Body.State.GasInfo.GameplayFlagList);
        Assert.False(await SeesBefore(bo, guard.Body, other.EntityId));
    }

    /// <summary>The gang has two members. One falls, and the other one runs away.</summary>
    [Fact]
    public async Task A_player_who_beats_the_gang_is_told_so()
    {
        // Two posts, 4 apart along Z, written before the server starts. The anonymous objects take
        // the names X and Y from the corner's fields.
        File.WriteAllText(Path.Combine(options.PackageFolder, "Posts.json"), JsonSerializer.Serialize(new[] { 0, 4 }.Select(static way =>
            new { Name = "Somebody", corner.X, corner.Y, Z = corner.Z + way, Turn = 0, Weapon = Rifle })));
        await using var server = await GameServer.Start(options);
        server.Tables.Npc[0] = Somebody((int)Temper.Grumpy);
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        lock (server.Universe.Door)
            server.Universe.City.Put(server.Universe.City.Find(scene.EntityId)!, corner with { X = corner.X + 3 }, default, 0, 0);
        Watchman[] gang = [];
        // The watchmen are not placed by the test but come from the posts, so it looks under the
        // lock at each frame until both are there.
        await ada.Wait(_ =>
        {
            lock (server.Universe.Door)
                gang = [.. server.Universe.City.Entities.Near<Npc>(corner, 9).Select(static npc => npc.Mind).OfType<Watchman>()];
            return gang.Length == 2;
        });
        // The first loses 200 and dies; the second keeps 30 of 100 and flees. The count of tips is
        // checked before each blow, so the second round proves that one fallen member is not
        // enough.
        foreach (var (watchman, harm) in gang.Zip([200, 70]))
        {
            Assert.Equal(0, ada.Count(SceneCmd.Tip));
            lock (server.Universe.Door)
            {
                // The harm is dealt directly and not by a shot from Ada's client, so the time of
                // her last fight is set along with it.
                server.Universe.City.Find(scene.EntityId)!.LastFight = server.Universe.Now;
                watchman.Body.Vitals.Hurt(new Harm(HarmKind.Shot, harm, scene.EntityId));
            }
            // 45 steps are one and a half seconds at 30 steps a second. The ping then lets
            // messages sent up to now reach Ada before they are counted.
            server.Step(45);
            await ada.Ping();
        }
        Assert.Equal((int)TipReason.YardTaken, (await ada.Next(SceneCmd.Tip)).CfgId);
    }

    [Fact]
    public async Task A_driver_can_be_pulled_out_of_his_car_and_a_companion_rides_along()
    {
        await using var server = await GameServer.Start(options);
        server.Tables.Npc[0] = Somebody((int)Temper.Grumpy);
        server.Tables.VehicleBase[1] = Saloon;
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        Veyra.Server.World.Vehicle car;
        Npc owner, friend;
        lock (server.Universe.Door)
        {
            var (city, people) = (server.Universe.City, server.Features.Get<Neighbours>());
            var citizen = city.Find(scene.EntityId)!;
            city.Put(citizen, corner, default, 0, 0);
            car = server.Features.Get<Vehicles>().Put(city, 1, corner + new Vector3(2, 0, 0));
            owner = people.Put(city, "Somebody", corner, 0);
            car.Seats[0].Take(owner);
            var mate = people.Hire(city, "Somebody", corner - Vector3.UnitX);
            mate.Follow(citizen);
            friend = mate.Body;
            // The neighbour's path must lead around the car.
            var way = Detour.Round(city,
                [car.Place + new Vector3(-4, 0, 0.3f), car.Place + new Vector3(0.8f, 0, 0), car.Place + new Vector3(4, 0, 0)]);
            Assert.InRange(way.Length, 3, 4);
            for (var i = 1; i < way.Length; i++)
                for (var share = 0f; share <= 1; share += 0.05f)
                    Assert.False(car.Covers(Vector3.Lerp(way[i - 1], way[i], share)), $"{string.Join(' ', way)} leads through the car.");
        }
        var getOn = new OnVehicleReq { VehicleEntity = car.Entity };
        // The same request is made twice: it is refused while the owner sits in seat 0 and granted
        // once he has been pulled out.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.OnVehicle, getOn)).Kind);
        var pullOut = new PullFromVehicleReq { VehicleEntity = car.Entity };
        Assert.Equal(MessageKind.Reply, (await ada.AskRaw(SceneCmd.PullFromVehicle, pullOut)).Kind);
        Assert.Equal(MessageKind.Reply, (await ada.AskRaw(SceneCmd.OnVehicle, getOn)).Kind);
        var (scolds, rides) = (false, false);
        // The owner's scolding and the companion's ride may show in different frames, hence |= and
        // the single &. A seat above 0 means that the companion has left the driver's seat to Ada.
        await ada.Wait(frame => (scolds |= Find(frame, owner)?.AnimStateInfo?.AnimId == 4)
            & (rides |= Find(frame, friend)?.PersonStatus is { IsDriving: true, VehicleSeatIndex: > 0 }));
        // The companion must get off without being told, because the player he follows does.
        ada.Tell(SceneCmd.OffVehicle, new OffVehicleReq());
        await ada.Wait(frame => Find(frame, friend)?.PersonStatus is { IsDriving: false });
    }

    /// <summary>
    /// Creates a new object at each use. The id equals the key under which the tests store it and
    /// the number they pass to Put.
    /// </summary>
    static VehicleBase Saloon => new() { id = 1, seatNum = 4, vechicleType = ConfigEnum.VehicleType.Car, damageStage = [], prefab = "" };

    /// <summary>
    /// Makes a table row for a neighbour. The temper serves as id and behaviorType, and the name is
    /// what Put and Hire are called with. The harm dealt in these tests is measured against the
    /// health of 100. Each call returns a new row, so a test may change its own.
    /// </summary>
    static Veyra.Config.Npc Somebody(int temper = 0, string name = "Somebody") => new()
    {
        id = temper, name = name, behaviorType = temper, baseHealth = 100, tag = 1,
        monsterAppearance = [1], suitList = [], weaponList = [101],
    };

    /// <summary>
    /// Null if the frame does not mention the neighbour, which the waits treat as nothing seen yet.
    /// </summary>
    static NpcDataUpdate? Find(FrameDataUpdate frame, Npc npc) => frame.Npcs.Find(told => told.EntityId == npc.Entity);

    /// <summary>Returns true if the player sees the neighbour within the next 60 frames.</summary>
    static async Task<bool> SeesBefore(Player player, Npc npc, ulong own)
    {
        var hasSeen = false;
        player.Walk(corner);
        var frames = 0;
        // A sighting ends the wait at once, because || then skips the counter. Otherwise the wait
        // ends when the counter exceeds 60 and hasSeen is still false.
        await player.Wait(frame => (hasSeen |= Find(frame, npc) != null) || ++frames > 60);
        return hasSeen;
    }
}
