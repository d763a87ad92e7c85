/*
 * Plays loot runs and races through real client connections against a server whose clock the tests
 * turn themselves. A test lets players enter the city, matches them, confirms that their scene is
 * loaded, and then acts by client messages or, under the lock on Universe.Door, directly on the
 * state of the server. Tell doesn't wait for an answer, so its effect is awaited with Until, Wait,
 * Next or Settled before the test goes on. Bags are compared as dictionaries from Count, taken
 * before a run and adjusted to the expected outcome. The helpers at the end share the fields for
 * the server, its folder and the clock.
 */
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Loot runs with the real tables, played by clients without a game.</summary>
public sealed class LootRunTests : IAsyncLifetime
{
    /// <summary>
    /// Watch to Pistol are items, Roof is a floor, Store a scene, and Easy and NightLap are games
    /// to be matched for. One watch counts 70 as loot, on which the totals in the tests rest.
    /// </summary>
    const int Watch = 3011, Glasses = 3005, Pear = 201, Fan = 104, Pistol = 2001, Roof = 4, Store = 9, Easy = 1, NightLap = 11;

    /// <summary>
    /// The server is stepped by this same clock, so minutes of a run pass without real waiting, and
    /// time limits can be checked in game seconds.
    /// </summary>
    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    /// <summary>
    /// Set before each test by InitializeAsync. The restart test puts a second server here, so the
    /// helpers and DisposeAsync then work with that one.
    /// </summary>
    GameServer server = null!;

    public async ValueTask InitializeAsync() => server = await Start();

    public async ValueTask DisposeAsync()
    {
        // The server has to stop first, since it works in the folder that is deleted next.
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Ada escapes with her loot while Bo gives up, and both bags are followed from the city
    /// through the run and back.
    /// </summary>
    [Fact]
    public async Task Loot_brought_out_and_loot_lost_add_up()
    {
        using var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        foreach (var player in new[] { ada, bo })
            Give(player, (Pear, 3));
        // Bo leaves these glasses in the city during the run.
        Give(bo, (Glasses, 2));
        // These counts are turned into the expected bags further down, by adding only what each
        // player should bring home.
        var (before, bosBefore) = (Count(ada), Count(bo));
        // The server matches players who don't know each other.
        foreach (var player in new[] { ada, bo })
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
        // Strangers are matched only after some seconds, which pass here at once.
        clock.Turn(TimeSpan.FromSeconds(9));
        foreach (var player in new[] { ada, bo })
            await Hear(player, MatchStateProto.Ready);
        // An empty choice means that Ada takes nothing along. Bo sends no choice at all, and his
        // pears come with him while his glasses stay behind.
        ada.Tell(LogicCmd.PlayerChangeReady, new PlayerChangeReadyReq { ReadyInfo = new() });
        foreach (var player in new[] { ada, bo })
            await player.Ask(SceneCmd.GetTreasureRewardValue, new GetTreasureRewardValueReq());
        // A phone call is due meanwhile, which must not come in a run.
        clock.Turn(TimeSpan.FromSeconds(55));
        foreach (var player in new[] { ada, bo })
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        foreach (var player in new[] { ada, bo })
        {
            // Without information about a dungeon, the left side becomes (0, 0), so the comparison
            // fails instead of passing by accident.
            Assert.Equal((Store, 1),
                await player.HearWhereTo() is { SceneType.DungeonInfo: { } game } there ? (there.SceneCfgId, game.DungeonId) : default);
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        await Await(ada, PlayStage.Ready);
        // The run stays in the stage Ready for a few seconds after the players have loaded it; six
        // are enough to reach Going.
        clock.Turn(TimeSpan.FromSeconds(6));
        await Await(ada, PlayStage.Going);
        // Kept until the end of the test, where it shows whether the guards were removed together
        // with the run.
        var guard = server.Online[ada.Account].Citizen!.Scene.Entities.All<Npc>().First();
        // Ada has left everything in the city; Bo has brought his pears.
        Assert.Equal((0, 3), (Count(ada).GetValueOrDefault(Pear), Count(bo)[Pear]));

        // What is given from here on is loot, since the players are in the run: Ada gets one watch
        // and two glasses, Bo four watches.
        Give(ada, (Watch, 1), (Glasses, 2));
        Give(bo, (Watch, 4));
        // Ada isn't beside the locker yet, so this request must leave the watch in her bag. The
        // same request is repeated once she stands there.
        ada.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = CellOf(ada, Watch), Count = 1 });
        Assert.Equal(1, Count(ada)[Watch]);
        Put(ada, thing => thing.Kind.Name == "Locker");
        ada.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = CellOf(ada, Watch), Count = 1 });
        // One watch in the locker makes a total of 70. This waits for the frame that says so,
        // because Tell brings no answer.
        await ada.Wait(static frame => frame.PlayInfo is { TotalRewardValue: 70 });
        Assert.Single((await ada.Ask(SceneCmd.GetTreasureRewardValue, new GetTreasureRewardValueReq()))
            .RewardList.Find(static loot => loot.TotalValue > 0)!.ItemList);

        // The second floor is locked, and the lift works only for players who stand at it.
        ada.Tell(SceneCmd.TreasureSwitchFloor, new TreasureSwitchFloorReq { FloorId = Roof });
        // Brings Ada to the lift of the first floor. The request before came from elsewhere and
        // the next one names the locked floor, so neither may teleport her.
        Put(ada, static run => run.Rules.spawnPoint with { X = 12, Z = 9.6f });
        ada.Tell(SceneCmd.TreasureSwitchFloor, new TreasureSwitchFloorReq { FloorId = 2 });
        Assert.Equal(0, ada.Count(SceneCmd.TeleportToPointNtf));
        ada.Tell(SceneCmd.TreasureSwitchFloor, new TreasureSwitchFloorReq { FloorId = Roof });
        // The place read below is the one on the roof only after this message has come.
        await ada.Next(SceneCmd.TeleportToPointNtf);
        // A movement sent on the way to the lift arrives late, and must not disturb those that follow.
        var up = server.Online[ada.Account].Citizen!.Role.Place;
        // The first of these places lies downstairs by the lift, and the other two are one and two
        // units from where Ada arrived. The late one must be dropped without the next ones being
        // refused.
        foreach (var place in new[] { new Vector3(11, 0, 9.6f), up + Vector3.UnitX, up + 2 * Vector3.UnitX })
        {
            // A step of one unit in 0.2 seconds is a speed of 5 units per second.
            clock.Turn(TimeSpan.FromMilliseconds(200));
            ada.Walk(place);
        }
        Assert.Equal(up + 2 * Vector3.UnitX, server.Online[ada.Account].Citizen!.Role.Place);
        // A player can leave only after waiting in the ring.
        ada.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
        Put(ada, static run => run.WayOut);
        await Until(ada, static (_, runner) => runner.InRingSince != null);
        ada.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
        // Two requests have come too early by now, one outside the ring and one at the start of
        // the wait. Six seconds in the ring are enough for the third.
        clock.Turn(TimeSpan.FromSeconds(6));
        await Until(ada, static (run, runner) => run.HasWaitedInRing(runner));
        ada.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
        var won = await Settled(ada);
        Assert.True(won.IsWin);
        // Order sorts by item number, so the glasses (3005) come before the watch (3011). The
        // watch counts as a reward although it lay in the locker.
        Assert.Equal([Glasses, Watch], won.RewardList.Select(static item => item.Item!.PropId).Order());
        // Ada's pears were in the city all the time, so just the loot is added to her bag from
        // before.
        before[Watch] = 1;
        before[Glasses] = 2;
        Assert.Equal(before, Count(ada));

        bo.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        var lost = await Settled(bo);
        Assert.False(lost.IsWin);
        server.Step(2);
        // Four watches at 70 make 280. The runner's total still shows them after Bo has given up,
        // and his three pears add nothing to it.
        await Until(bo, static (_, runner) => runner.Carried == 4 * 70);
        Assert.All(lost.LoseItemList, static item => Assert.Equal(Watch, item.Item!.PropId));
        // How many watches are lost isn't fixed, so the expected bag follows from the report: with
        // three lost, one comes home.
        var gone = lost.LoseItemList.Sum(static item => item.Item!.Quantity);
        // Count has no entry for an item that is missing from the bag. Writing a zero here would
        // make the dictionaries differ when all four are lost.
        if (gone < 4)
            bosBefore[Watch] = 4 - gone;
        Assert.Equal(bosBefore, Count(bo));
        Assert.True(server.Online[ada.Account].Citizen!.State.StatisticsInfo!.RoleExp > 0);

        foreach (var player in new[] { ada, bo })
        {
            player.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
            Assert.Equal(1, (await player.HearWhereTo()).SceneCfgId);
            // Checked before the client reports that the city is loaded, so this covers the run
            // and the way back, not the time in the city.
            Assert.Equal(0, player.Count(SceneCmd.NpcPhoneCall));
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        // The bags were already right when the results were told. Returning to the city must not
        // book the loot or the losses a second time.
        Assert.Equal(before, Count(ada));
        Assert.Equal(bosBefore, Count(bo));
        // The run and its guards disappear with the last player.
        await server.StepUntil(() => guard.IsGone);
    }

    /// <summary>
    /// A guard who sees a player raises the alarm, and a full alarm brings more guards. A team mate can revive a fallen player.
    /// </summary>
    [Fact]
    public async Task An_alarm_brings_guards_and_a_team_mate_can_revive()
    {
        // Not declared with using, because this connection is cut in the middle of the test and
        // the variable then takes the new one.
        var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        foreach (var player in new[] { ada, bo })
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
        await BeginTogether([ada, bo]);
        int guards;
        lock (server.Universe.Door)
        {
            var run = (LootRun)server.Online[ada.Account].Citizen!.Scene;
            // Counts the guards within 40 units of the entrance, as a base for the comparison
            // after the alarm.
            guards = run.Entities.Near<Npc>(run.Rules.spawnPoint, 40).Count();
            Assert.InRange(guards, 1, 3);
            // Raises the alarm by the full amount at once. With two guards before, between 3 and
            // 20 must be there directly afterwards.
            run.Raise(run.Rules.enemyRefresh);
            Assert.InRange(run.Entities.Near<Npc>(run.Rules.spawnPoint, 40).Count(), guards + 1, 20);
            // Removes the guards so that nobody but the test hurts the players from here on. The
            // lock is already held, but the same thread may take it again.
            SendGuardsAway(ada);
        }
        // The lifts stand still until the fuses are pulled, so the player's mark points to the fuse box on this floor.
        await Until(ada, static (run, runner) => runner.Mark is { X: < 0 } mark
            && run.Entities.Near<Thing>(mark, 0.1f).Any(static thing => thing.Kind.Name == "FuseBox"));
        lock (server.Universe.Door)
            server.Online[bo.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Shot, 1000));
        var fallen = server.Online[bo.Account].Citizen!;
        // In a run, deadly harm first leaves the player lying down and not yet dead, which is the
        // state in which others can help.
        Assert.Equal((true, false), (fallen.IsDown, fallen.State.Status!.IsDead));
        ada.Tell(SceneCmd.TryRecicvalOther, new RevivalReq { Entity = fallen.Entity });
        await Until(ada, (_, _) => fallen.State.RevivalInfo is { State: RevivalStateProto.RevivalByOther });
        // Ada breaks off, and begins anew. Before she can do that, others have a chance to help.
        ada.Tell(SceneCmd.StopRevivalOther, new RevivalReq { Entity = fallen.Entity });
        // For 30 steps, about one second, each new attempt is refused, so the state stays None.
        for (var frame = 0; frame < 30; frame++)
        {
            server.Step();
            ada.Tell(SceneCmd.TryRecicvalOther, new RevivalReq { Entity = fallen.Entity });
            Assert.Equal(RevivalStateProto.None, fallen.State.RevivalInfo!.State);
        }
        // Six seconds are enough for a revival, as the next attempt shows. Bo must still be down
        // here, because the first attempt was broken off and the later ones were refused.
        clock.Turn(TimeSpan.FromSeconds(6));
        server.Step(2);
        Assert.True(fallen.IsDown);
        ada.Tell(SceneCmd.TryRecicvalOther, new RevivalReq { Entity = fallen.Entity });
        clock.Turn(TimeSpan.FromSeconds(6));
        await Until(ada, (_, _) => !fallen.IsDown && !fallen.Vitals.IsDead);
        // A player who loses the connection for a short time still counts as a possible helper.
        lock (server.Universe.Door)
            fallen.Vitals.Hurt(new Harm(HarmKind.Shot, 1000));
        // Ada starts to help and loses the connection while she does, so that the revival is open
        // when she disappears.
        ada.Tell(SceneCmd.TryRecicvalOther, new RevivalReq { Entity = fallen.Entity });
        ada.Dispose();
        // Runners[0] is Ada. The clock may turn only after the server has noticed that she is
        // away.
        await Until(bo, static (run, _) => run.Runners[0].AwaySince != null);
        // Longer than a revival takes, yet Bo must not get up: Ada's help ended with her
        // connection. He stays down and not dead, since she may come back.
        clock.Turn(TimeSpan.FromSeconds(15));
        // Keeps Bo's connection in use, since the server disconnects silent clients.
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        using var back = await Player.Login(server, "Ada");
        // The server says that she doesn't help any more, since her game still shows it.
        Assert.Equal((Store, RevivalStateProto.None),
            await back.EnterCity(0) is var there ? (there.SceneCfgId, there.SelfInfo!.RevivalInfo?.State) : default);
        await Until(bo, static (run, _) => run.Runners[0].AwaySince == null);
        Assert.True(fallen.IsDown);
        // The test puts Bo on his feet by hand, so that both players are up before the last part.
        lock (server.Universe.Door)
        {
            fallen.Tell(static update => update.RevivalInfo = new PersonRevivalProto());
            fallen.Vitals.Heal();
        }
        ada = back;
        // The run is over for both when nobody is left to help.
        lock (server.Universe.Door)
            foreach (var player in new[] { bo, ada })
                server.Online[player.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Shot, 1000));
        // Both were struck under one lock, so no step of the server came between the two falls.
        // With no helper left, each gets the report of a death without giving up first.
        foreach (var player in new[] { ada, bo })
            Assert.Equal(PlaySettleReason.UserDead, (await Settled(player)).Reason);
    }

    /// <summary>
    /// Ada has attacked people of the city, is wanted and badly hurt, and wears a vest. None of that counts in a run except for the vest,
    /// and nothing from the run counts in the city.
    /// </summary>
    [Fact]
    public async Task Wounds_and_deeds_stay_in_their_scene()
    {
        var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        lock (server.Universe.Door)
        {
            var she = server.Online[ada.Account].Citizen!;
            // The fall takes 80 of 100 and leaves 20, the number expected again in the city at the
            // end. The vest of 30 is put on afterwards.
            she.Vitals.Hurt(new Harm(HarmKind.Fall, 80));
            she.Vitals.Protect(30);
        }
        foreach (var player in new[] { ada, bo })
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = Easy, CanAddOther = true });
        // Ada is blamed while she waits for the match, so she is still in the city and the deed
        // belongs there.
        lock (server.Universe.Door)
            server.Features.Get<PassiveMode>().Blame(server.Online[ada.Account].Citizen!);
        await BeginTogether([ada, bo]);
        SendGuardsAway(ada);
        lock (server.Universe.Door)
        {
            var (she, he) = (server.Online[ada.Account].Citizen!, server.Online[bo.Account].Citizen!);
            // The run starts with full health instead of 20. The vest is still there, and so is
            // the deed, but it gives nobody the right to hurt her, as the next line checks.
            Assert.Equal((100, 30, 1), (she.Vitals.Health, she.Vitals.Armor, she.Deeds));
            Assert.Equal((false, false), (Health.MayHurt(she.Entity, he), Health.MayHurt(he.Entity, she)));
            // A fall isn't softened by the vest: 100 - 40 leaves the 60 that is expected after the
            // new login.
            she.Vitals.Hurt(new Harm(HarmKind.Fall, 40));
        }
        // In a race, this would end the mission for all.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);
        // Ada leaves without a word and returns, to show that the wounds of the run are kept with
        // it: 60, neither 100 nor the 20 of the city.
        ada.Dispose();
        ada = await Player.Login(server, "Ada");
        Assert.Equal(Store, (await ada.EnterCity(0)).SceneCfgId);
        lock (server.Universe.Door)
        {
            Assert.Equal(60, server.Online[ada.Account].Citizen!.Vitals.Health);
            // More than the 60 she has left. She goes back to the city in this state and must find
            // her 20 there.
            server.Online[ada.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Fall, 100));
        }
        ada.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
        Assert.Equal(1, (await ada.HearWhereTo()).SceneCfgId);
        Assert.Equal(20, server.Online[ada.Account].Citizen!.Vitals.Health);
        ada.Dispose();
    }

    /// <summary>Wherever the player stands, the guards must find places from which they see and shoot him.</summary>
    [Fact]
    public async Task Guards_who_have_noticed_a_player_shoot_at_him()
    {
        // The time of one tick in seconds, and how long the guards may go without a shot at the
        // player.
        const float frame = 1 / 30f, longest = 9;
        using var ada = await Enter("Ada");
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await BeginTogether([ada]);
        // The lock is held to the end of the test, which ticks the people itself. So the server
        // can't step in between and disturb the count of the seconds.
        lock (server.Universe.Door)
        {
            var (citizen, people) = (server.Online[ada.Account].Citizen!, server.Features.Get<Neighbours>());
            var run = (LootRun)citizen.Scene;
            // On this easiest run, the watchman doesn't beat a newcomer down who only stands there for 20 seconds.
            var watchman = run.Entities.All<Npc>().First();
            // Ada is put one unit beside the watchman, who is then told about her, so the 20
            // seconds begin with a guard who knows his target.
            run.Teleport(citizen, watchman.Place + Vector3.UnitX);
            ((Recruit)watchman.Mind!).Alert(new Foe(citizen, null));
            // Twenty seconds are about 600 ticks. The clock turns before each tick, so that the
            // people see the time move on.
            for (var passed = 0f; passed < 20; passed += frame)
            {
                clock.Turn(TimeSpan.FromSeconds(frame));
                people.Tick();
            }
            // The upper limit proves that the watchman does hit her, the lower one that he leaves
            // a newcomer a chance.
            Assert.InRange(citizen.Vitals.Health, 45, 95);
            // Tries a grid with a distance of 3 units on the floors without an exit: 12 values of
            // x from -17 to 16 and 9 values of z from -12 to 12.
            foreach (var floor in run.Rules.floorList.Where(floor => !run.IsExit(floor)))
                for (var x = -17f; x < 18; x += 3)
                    for (var z = -12f; z < 13; z += 3)
                    {
                        // The floors lie side by side, so the distance between the lifts shifts
                        // the grid from the first floor to this one. For the first floor it is
                        // zero.
                        var middle = run.LiftOf(floor) - run.LiftOf(run.Rules.floorList[0]);
                        // Points for which the terrain finds no place nearby are left out; for the
                        // others, the place found is used instead of the point itself.
                        if (!run.Terrain.TryNearest(middle + new Vector3(x, 0, z), out var place))
                            continue;
                        // The run keeps a runner's floor apart from the place, so both are set
                        // here.
                        run.Of(citizen)!.Floor = floor;
                        run.Teleport(citizen, place);
                        // Each place starts afresh: the old guards go, the alarm is calmed and a
                        // minute passes, before a full alarm brings new guards.
                        SendGuardsAway(ada);
                        run.Calm();
                        clock.Turn(TimeSpan.FromMinutes(1));
                        run.Raise(run.Rules.enemyRefresh);
                        var quiet = 0f;
                        for (var passed = 0f; passed < 20; passed += frame)
                        {
                            clock.Turn(TimeSpan.FromSeconds(frame));
                            people.Tick();
                            // Healing after each tick keeps the player alive for the 20 seconds,
                            // so that the guards still have somebody to shoot at.
                            citizen.Vitals.Heal();
                            // Counts the seconds since the last fight. A tick with a fight sets it
                            // to zero, and about 270 ticks in a row without one fail the test.
                            quiet = citizen.LastFight == server.Universe.Now ? 0 : quiet + frame;
                            Assert.True(quiet < longest, $"No guard shoots at the player at {place:0.0}.");
                        }
                    }
        }
    }

    /// <summary>
    /// Four players leave the run in four ways, and keep what is in the locker. A player who was offline reads the result later.
    /// </summary>
    [Fact]
    public async Task A_player_who_fails_to_escape_keeps_the_items_in_the_locker()
    {
        // A list, because the entry of a player who logs in again is replaced, and Check looks the
        // players up by number.
        var players = new List<Player>();
        foreach (var name in new[] { "Ada", "Bo", "Cem", "Dana" })
            players.Add(await Enter(name));
        var before = players.Select(Count).ToArray();
        foreach (var player in players)
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
        await BeginTogether(players);
        // The four are in the same run, so naming one of them removes the guards for all.
        SendGuardsAway(players[0]);
        foreach (var player in players)
        {
            // One of the four watches goes into the locker, which leaves three that can be lost.
            Give(player, (Watch, 4));
            Put(player, static thing => thing.Kind.Name == "Locker");
            player.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = CellOf(player, Watch), Count = 1 });
            await Until(player, static (_, runner) => runner.Locker.Count == 1);
        }
        // These names keep the first connections. After Cem's return, only players[2] is his new
        // one.
        var (ada, bo, cem, dana) = (players[0], players[1], players[2], players[3]);
        // Noted before Ada gives up, since the others are told about her disappearance by this
        // entity.
        var gone = server.Online[ada.Account].Citizen!.Entity;
        ada.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        Check(0, await Settled(ada), PlaySettleReason.None);
        // A player who reads the result has disappeared from the run for the others, and can't go on looting.
        await dana.Wait(frame => frame.RemoveEntity.Contains(gone));
        // Ada and Dana send the same kind of request beside a thing with loot. It must fail for
        // Ada, who is out, and work for Dana, who is still playing.
        foreach (var (player, answer) in new[] { (ada, MessageKind.Error), (dana, MessageKind.Reply) })
        {
            Put(player, static thing => thing.Kind.DropGroup > 0);
            Assert.Equal(answer, (await player.AskRaw(SceneCmd.StartAbility, Open(player))).Kind);
        }
        // Bo falls and refuses to wait for help, which counts as death and not as giving up.
        lock (server.Universe.Door)
            server.Online[bo.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Shot, 1000));
        bo.Tell(SceneCmd.GiveUpRevival, new RevivalReq());
        Check(1, await Settled(bo), PlaySettleReason.UserDead);
        // Entering anew doesn't give him another chance to be revived.
        await bo.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        await bo.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        Assert.True(server.Online[bo.Account].Citizen is { IsDown: false, State.Status.IsDead: true });
        cem.Dispose();
        // Runners[2] is Cem. At first he is marked as away, and his figure still stands in the
        // scene.
        await Until(dana, static (run, _) => run.Runners[2].AwaySince != null && run.People.Any(static citizen => citizen.IsAway));
        // After more than five minutes, the server counts Cem as failed and takes his figure away,
        // while Dana plays on.
        await Pass(minutes: 5.5);
        await Until(dana, (run, _) => run.Runners[2].Result == PlaySettleResult.Fail && !run.People.Any(static citizen => citizen.IsAway));
        // The new connection must be in the list before Check counts Cem's bag through it.
        players[2] = await Player.Login(server, "Cem");
        Assert.Equal(Store, (await players[2].EnterCity(0)).SceneCfgId);
        Check(2, await Settled(players[2]), PlaySettleReason.TimeOut);
        // Dana does nothing until the time of the whole run is up, and gets the same reason as
        // Cem.
        await Pass(minutes: 5);
        Check(3, await Settled(dana), PlaySettleReason.TimeOut);
        players.ForEach(static player => player.Dispose());

        // Lets time pass. Sends messages meanwhile, since the server disconnects silent clients.
        async Task Pass(double minutes)
        {
            // In minutes, so 24 seconds at a time. For 5.5 minutes the loop takes 14 steps, which
            // makes 5.6.
            const double step = 0.4;
            // Soon after the end, the server sends everyone back to the city.
            for (; minutes > 0 && !IsOver(); minutes -= step)
            {
                clock.Turn(TimeSpan.FromMinutes(step));
                // This request keeps Dana's connection alive between two turns of the clock.
                await dana.Ask(SceneCmd.GetTreasureRewardValue, new GetTreasureRewardValueReq());
                server.Step(2);
            }
        }

        bool IsOver()
        {
            // True as soon as Dana has a result or is no longer in a loot run, so that Pass stops
            // before her result is out of reach.
            lock (server.Universe.Door)
                return server.Online[dana.Account].Citizen is not { Scene: LootRun run } citizen
                    || run.Of(citizen)!.Result != PlaySettleResult.None;
        }

        // Compares the report with the expected reason and then the bag with the one from before.
        // With three of four watches lost, one must be left, and that is the least, since one lay
        // in the locker.
        void Check(int who, TreasureSelfState told, PlaySettleReason why)
        {
            Assert.Equal((false, why), (told.IsWin, told.Reason));
            before[who][Watch] = 4 - told.LoseItemList.Sum(static item => item.Item!.Quantity);
            Assert.InRange(before[who][Watch], 1, 4);
            Assert.Equal(before[who], Count(players[who]));
        }
    }

    /// <summary>
    /// Eight players in two runs. All but one lose the connection once, each at another step, and all get out in the end.
    /// </summary>
    [Fact]
    public async Task A_lost_connection_during_a_run_costs_nothing()
    {
        // The place in this list is the number of the player in Cut, which needs the name to log
        // in again.
        var names = new[] { "Ada", "Bo", "Cem", "Dana", "Edda", "Finn", "Gus", "Hal" };
        var players = new List<Player>();
        foreach (var name in names)
        {
            players.Add(await Enter(name));
            Give(players[^1], (Pear, 3));
        }
        var before = players.Select(Count).ToArray();
        // What Finn holds in the city, compared with what he holds there after the run.
        var held = HeldBy(players[5]);
        // A search for other players ends with the connection, and can be repeated.
        await players[0].Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
        await Cut(0);
        foreach (var player in players)
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
        foreach (var player in players)
            await Hear(player, MatchStateProto.Ready);
        // Here the match is ready but the run hasn't begun, so Bo comes back to the city. He must
        // still be sent to the store with the others.
        await Cut(1);
        foreach (var player in players)
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        foreach (var player in players)
            Assert.Equal(Store, (await player.HearWhereTo()).SceneCfgId);
        // The connection breaks while the scene loads, so the client loads it again.
        await Cut(2, Store);
        // Cem is left out because Cut has already led him into the store over his new connection.
        foreach (var player in players.Where(player => player != players[2]))
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await Until(players[0], static (run, _) => run.Game.Stage == PlayStage.Ready);
        await Cut(3, Store);
        clock.Turn(TimeSpan.FromSeconds(6));
        foreach (var player in players)
        {
            // There are two runs, so the stage is awaited and the guards are removed for each
            // player, not just for the first.
            await Until(player, static (run, _) => run.Game.Stage == PlayStage.Going);
            SendGuardsAway(player);
            Give(player, (Watch, 2));
        }
        // This player has a pistol in the hand when the connection breaks, and still has it afterwards.
        Give(players[4], (Pistol, 1));
        await players[4].Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = 1 });
        await Cut(4, Store);
        // The pistol is given as item 2001, but in the hand and in the bag it is known as weapon
        // 10001. The expected count at the end uses that number too.
        Assert.Equal(10001, Weapons.InHand(server.Online[players[4].Account].Citizen!)?.WeaponId);
        // The same goes for a fan. In the city, the player still holds what was in the hand there.
        Assert.Null(HeldBy(players[5]));
        Give(players[5], (Fan, 1));
        // The request names a place in the player's list of things to hold, so the place of the
        // fan has to be looked up.
        var places = server.Online[players[5].Account].Citizen!.State.EquipProto!.HandholdList;
        players[5].Tell(SceneCmd.ChangeNowHandhold,
            new ChangeNowHandholdReq { HandholdCellIndex = places.FindIndex(static place => place.ItemInfo?.PropId == Fan) });
        foreach (var player in players)
        {
            Put(player, static thing => thing.Kind.Name == "Locker");
            player.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = CellOf(player, Watch), Count = 1 });
            await Until(player, static (_, runner) => runner.Locker.Count == 1);
        }
        await Cut(5, Store);
        Assert.Equal(Fan, HeldBy(players[5]));
        foreach (var player in players)
        {
            Put(player, static run => run.WayOut);
            await Until(player, static (_, runner) => runner.InRingSince != null);
        }
        await Cut(6, Store);
        // The seven seconds may pass only after the server has Gus in the ring again; otherwise
        // they might not count for him.
        await Until(players[6], static (_, runner) => runner.InRingSince != null);
        clock.Turn(TimeSpan.FromSeconds(7));
        foreach (var player in players)
        {
            await Until(player, static (run, runner) => run.HasWaitedInRing(runner));
            player.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
            Assert.True((await Settled(player)).IsWin);
        }
        // Hal has already won and read it. His new connection must find him in the store and be
        // told the result again.
        await Cut(7, Store);
        Assert.True((await Settled(players[7])).IsWin);
        for (var i = 0; i < players.Count; i++)
        {
            players[i].Tell(LogicCmd.StartEnterCity, new EnterCityReq());
            Assert.Equal(1, (await players[i].HearWhereTo()).SceneCfgId);
            await players[i].Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            // One watch was in the locker and one in the bag, and with a successful escape both
            // come home.
            before[i][Watch] = 2;
            if (i == 4)
                before[i][10001] = before[i].GetValueOrDefault(10001) + 1;
            if (i == 5)
            {
                // Needs an entry for the fan from before the run, which a new player's bag
                // therefore has to contain.
                before[i][Fan]++;
                Assert.Equal(held, HeldBy(players[i]));
            }
            Assert.Equal(before[i], Count(players[i]));
            players[i].Dispose();
        }

        // Looks up the item in the active cell for things in the hand. It speaks of the current
        // scene, so the answer for Finn differs between the city and the run.
        int? HeldBy(Player player) => server.Online[player.Account].Citizen is var citizen
            ? server.Features.Get<Hands>().ItemIn(citizen!, citizen!.State.EquipProto!.ActiveHandheldCellIndex) : null;

        // Drops the connection of a player, logs in under the same name and checks the scene,
        // which is the city unless told otherwise. The list gets the new connection, so that later
        // loops go on with it.
        async Task Cut(int who, int scene = 1)
        {
            players[who].Dispose();
            players[who] = await Player.Login(server, names[who]);
            Assert.Equal(scene, (await players[who].EnterCity(0)).SceneCfgId);
        }
    }

    /// <summary>For the next run, the leader of a team must choose again, and the members must say again that they are ready.</summary>
    [Fact]
    public async Task A_team_is_asked_anew_for_each_run()
    {
        using var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        // Waits for the update at Bo's end, so that the invitation has arrived before he accepts
        // it.
        await bo.Next(LogicCmd.UpdateUserLogicData);
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
        ada.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = 1 });
        Assert.Empty((await Chosen(1)).ReadyList);
        bo.Tell(LogicCmd.TeamMatchReady, new TeamReadyReq { IsReady = true });
        // Only the member is listed as ready; the leader shows it by starting the match.
        Assert.Equal([bo.Account], (await Chosen(1)).ReadyList);
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await BeginTogether([ada, bo]);
        // Once the run has begun, no game is chosen and nobody counts as ready, although the team
        // still exists.
        Assert.Empty((await Chosen(0)).ReadyList);

        // Reads Bo's updates until one names this game, and drops those before it. Two calls with
        // the same number therefore see two updates in turn.
        async Task<TeamMatchProto> Chosen(int game)
        {
            while (true)
                if ((await bo.Next(LogicCmd.UpdateUserLogicData)).TeamData?.TeamProto?.MatchInfo is { } told && told.TargetDungeon == game)
                    return told;
        }
    }

    /// <summary>If the server stops during a run, the run has no effect.</summary>
    [Fact]
    public async Task A_run_ended_by_a_restart_costs_nothing()
    {
        Dictionary<int, int> before;
        // Ada's client is closed at the end of this block, in the middle of the run and before the
        // server stops.
        using (var ada = await Enter("Ada"))
        {
            Give(ada, (Pear, 3));
            before = Count(ada);
            await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
            await Hear(ada, MatchStateProto.Ready);
            ada.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
            await ada.HearWhereTo();
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            // Loot that exists only in the run. After the restart it must be gone, while the three
            // pears are back.
            Give(ada, (Watch, 1));
        }
        await server.DisposeAsync();
        // Starts on the same folder, so this server knows just what the first one has saved.
        server = await Start();
        using var back = await Player.Login(server, "Ada");
        Assert.Equal(1, (await back.EnterCity(0)).SceneCfgId);
        Assert.Equal(before, Count(back));
    }

    /// <summary>
    /// A player's car waits on the first floor of the store. Loot in its trunk comes home with the player, along with what was in the trunk
    /// before.
    /// </summary>
    [Fact]
    public async Task Loot_in_the_trunk_comes_home()
    {
        using var ada = await Enter("Ada");
        Give(ada, (Watch, 1));
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].UniqueId;
        // Puts two pears into the trunk directly on the server, as goods that must neither appear
        // in the run nor get lost through it.
        lock (server.Universe.Door)
            server.Features.Get<Ledger>().Change(server.Online[ada.Account].Citizen!,
                static goods => goods.Now = goods.Now with { Trunk = goods.Now.Trunk.Add(new Heap(Pear, 2), isAlone: false) });
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await Hear(ada, MatchStateProto.Ready);
        // Ada chooses her car and the cell with her own watch. So she starts with one watch in the
        // bag and an empty trunk.
        ada.Tell(LogicCmd.PlayerChangeReady,
            new PlayerChangeReadyReq { ReadyInfo = new TreasureReadyInfo { VehicleId = car, GetItemCellList = { CellOf(ada, Watch) } } });
        ada.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await ada.HearWhereTo();
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await Await(ada, PlayStage.Ready);
        SendGuardsAway(ada);
        Assert.Empty(Loaded(ada));

        // With her own, Ada now has five watches. Two of them go into the trunk, which leaves
        // three in the bag.
        Give(ada, (Watch, 4));
        // Goods can be loaded only near the car, so Ada is put three units beside it.
        Put(ada, static run => run.Entities.All<Veyra.Server.World.Vehicle>().Single().Place + new Vector3(0, 0, 3));
        ada.Tell(SceneCmd.TransferItem,
            new TransferItemReq { BackpackToVehicle = new ItemSlotInfo { CellIndex = CellOf(ada, Watch), ItemNum = 2 } });
        await Until(ada, (_, _) => Loaded(ada).Length == 1);
        var loaded = server.Online[ada.Account].Citizen!.Scene.Entities.All<Veyra.Server.World.Vehicle>().Single();
        ada.Tell(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = loaded.Entity });
        Put(ada, static thing => thing.Kind.Name == "Locker");
        ada.Tell(SceneCmd.SubmitTreasureFromVehicle, new SubmitTreasureFromVehicleReq { CellIndex = Loaded(ada)[0].Number, Count = 1 });
        await Until(ada, static (_, runner) => runner.Locker.Count == 1);
        // Ada had got into the car before she was put beside the locker. By now she must have no
        // seat any more.
        Assert.Null(server.Online[ada.Account].Citizen!.Seat);

        // Dropped items lie on the ground and can be taken again.
        var (inBag, inTrunk) = (Count(ada)[Watch], Loaded(ada)[0].Heap!.Count);
        await ada.Ask(SceneCmd.DropDungeonItem, new DropDungeonItemReq { FromBackpack = new ItemSlotInfo { CellIndex = CellOf(ada, Watch),
            ItemNum = 1 } });
        await ada.Ask(SceneCmd.DropDungeonItem,
            new DropDungeonItemReq { FromVehicle = new ItemSlotInfo { CellIndex = Loaded(ada)[0].Number, ItemNum = 1 } });
        Assert.Equal(inTrunk - 1, Loaded(ada).Sum(static cell => cell.Heap!.Count));
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DropDungeonItem, new DropDungeonItemReq())).Kind);
        Thing[] dropped;
        // Copied into an array under the lock, because picking the things up changes the scene
        // that is searched here.
        lock (server.Universe.Door)
            dropped = [.. server.Online[ada.Account].Citizen!.Scene.Entities.All<Thing>().Where(static thing => thing.Item == Watch)];
        Assert.Equal(2, dropped.Length);
        foreach (var watch in dropped)
            await ada.Ask(SceneCmd.StartAbility, new StartAbilityReq { CommandId = 6010007, Target = new() { Entity = watch.Entity } });
        // One watch left the bag and two came back, since the one from the trunk goes into the bag
        // as well: 3 - 1 + 2 = 4.
        Assert.Equal(inBag + 1, Count(ada)[Watch]);

        Put(ada, static run => run.WayOut);
        await Until(ada, static (_, runner) => runner.InRingSince != null);
        clock.Turn(TimeSpan.FromSeconds(7));
        await Until(ada, static (run, runner) => run.HasWaitedInRing(runner));
        ada.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
        var won = await Settled(ada);
        // Four from the bag and one from the locker. Ada's own watch is in this list too.
        Assert.Equal(5, won.RewardList.Sum(static item => item.Item!.Quantity));
        // Only loot gives experience, not the watch that Ada had brought along.
        Assert.Equal(300ul, won.AddExp);
        Assert.Equal(5, Count(ada)[Watch]);
        // The trunk has its two pears again and no watch, since the last one was dropped and
        // carried out in the bag.
        Assert.Equal([(Pear, 2)], Loaded(ada).Select(static cell => (cell.Heap!.Item, cell.Heap.Count)).Order());
    }

    /// <summary>
    /// The floors lie side by side. A client reports a walk from the first to the next one. Even if it gets to another floor, its player
    /// can open nothing there and can't escape.
    /// </summary>
    [Fact]
    public async Task Only_the_lift_leads_to_another_floor()
    {
        using var ada = await Enter("Ada");
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await BeginTogether([ada]);
        SendGuardsAway(ada);
        var citizen = server.Online[ada.Account].Citizen!;
        var run = (LootRun)citizen.Scene;
        // Steps of 8 units in one second each lead in a straight line to where the next floor has
        // its lift.
        for (var place = citizen.Role.Place; place.X < run.LiftOf(2).X; place.X += 8)
        {
            clock.Turn(TimeSpan.FromSeconds(1));
            ada.Walk(place);
        }
        // The reports went further than this, so the server has stopped following them at the edge
        // of the first floor and then calls the client back.
        Assert.InRange(citizen.Role.Place.X, 0, 33);
        await ada.Next(SceneCmd.TeleportToPointNtf);
        // An ordinary step from the place known to the server must count again, or the player
        // would be stuck after one refused walk.
        var back = citizen.Role.Place - Vector3.UnitX;
        ada.Walk(back);
        Assert.Equal(back, citizen.Role.Place);

        var strongbox = run.ThingsOn(3).First(static thing => thing.Kind.DropGroup > 0);
        Go(strongbox.Place);
        // Ada stands right at the strongbox, yet it counts as too far away, because for the run
        // she is still on the first floor.
        Assert.Equal(Refusal.TooFar,
            await ada.Refused(SceneCmd.StartAbility, new StartAbilityReq { Target = new() { Entity = strongbox.Entity } }));
        Go(run.WayOut);
        server.Step(2);
        Assert.Null(run.Of(citizen)!.InRingSince);

        // Sets the place without the Teleport that Put uses. The run doesn't take this for a
        // change of floor, which is what a client would achieve by false reports.
        void Go(Vector3 to)
        {
            lock (server.Universe.Door)
                citizen.Stand(to, default);
        }
    }

    /// <summary>
    /// A player has two pistols, one with a silencer. After a shot she leaves the run, and loot from the locker takes the first one's cell.
    /// </summary>
    [Fact]
    public async Task A_player_who_leaves_a_run_has_the_same_guns_and_the_same_car_as_before()
    {
        const int pistol = 2001, silencer = 900002, muzzle = (int)Veyra.Config.ConfigEnum.GunAppendixPartType.Muzzle;
        using var ada = await Enter("Ada");
        Give(ada, (pistol, 2));
        lock (server.Universe.Door)
            server.Features.Get<Ledger>().Change(server.Online[ada.Account].Citizen!, static goods =>
            {
                // Takes the last cell with a weapon, so that the first pistol stays without a
                // silencer and the two can be told apart.
                var cell = goods.Now.Bag.Cells.Last(static cell => cell.Weapon != null);
                goods.Put(cell with { Weapon = cell.Weapon! with { Parts = cell.Weapon.Parts.Add(new GunPart(muzzle, silencer)) } });
            });
        var guns = Guns();
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].UniqueId;
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await BeginTogether([ada]);
        SendGuardsAway(ada);
        Give(ada, (Watch, 1));
        Put(ada, static thing => thing.Kind.Name == "Locker");
        ada.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = CellOf(ada, Watch), Count = 1 });
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = 1 });
        // Fires one bullet from the gun in the hand, so that a gun has been used in the run before
        // the comparison.
        ada.Tell(SceneCmd.Action, new ActionReq { Action = new(),
            ShotData = { new ShotData { ShooterEntity = server.Online[ada.Account].Citizen!.Entity, BulletNum = 1 } } });
        // If the server stopped now, the money from before the run would come back, but neither the car nor the letter's gift.
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(SceneCmd.SellVehicle, new SellVehicleReq { VehicleUnique = car }));
        // Letter 1 is the welcome letter, which has a gift.
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = 1 }));
        // Ada goes straight back to the city, without escaping or giving up first.
        ada.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
        await ada.HearWhereTo();
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        Assert.Equal(guns, Guns());

        // Describes each gun by the numbers of its parts and sorts the results. So the cells don't
        // matter, but a lost or doubled gun or silencer does.
        string[] Guns() => [.. server.Online[ada.Account].Citizen!.Goods.Bag.Cells.Select(static cell => cell.Weapon).OfType<OwnedWeapon>()
            .Select(static gun => string.Join(' ', gun.Parts.Select(static part => part.Part))).Order()];
    }

    /// <summary>The player can carry each of the ordered goods, but not all of them.</summary>
    [Fact]
    public async Task An_order_during_a_run_is_weighed_as_a_whole()
    {
        // The number of the refusal for too much weight, found in the second byte of the answer,
        // and three item and shop numbers.
        const int supplies = 14, snack = 203, dinner = 204, tooHeavy = 73;
        using var ada = await Enter("Ada");
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await Hear(ada, MatchStateProto.Ready);
        ada.Tell(LogicCmd.PlayerChangeReady, new PlayerChangeReadyReq { ReadyInfo = new() });
        ada.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await ada.HearWhereTo();
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        // Fills the bag so far that little more can be carried.
        Give(ada, (Pear, 87));
        var goods = (await ada.Ask(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = supplies })).ItemList;
        var both = await Order((snack, 3), (dinner, 1));
        // Three snacks and a dinner are refused together, although the dinner alone is accepted
        // next.
        Assert.Equal((MessageKind.Error, tooHeavy), (both.Kind, both.Body[1]));
        Assert.Equal(MessageKind.Reply, (await Order((dinner, 1))).Kind);
        // Exactly one dinner shows that the refused order has delivered nothing, not even the part
        // that would have fitted.
        Assert.Equal(1, Count(ada)[dinner]);

        // A shop sells by the index of a good, so the item is looked up in the list read before.
        // An item that the shop doesn't have ends the test with an exception.
        Task<(MessageKind Kind, byte[] Body)> Order(params (int Item, int Count)[] wanted) => ada.AskRaw(SceneCmd.PurchaseGoodGlobal,
            new PurchaseGoodGlobalReq { ShopId = supplies, PurchaseList = [.. wanted.Select(line => new PurchaseGoodItem
                { GoodIndex = goods.Find(good => good.ItemInfo!.Item!.PropId == line.Item)!.GoodIndex, PurchaseNum = line.Count })] });
    }

    /// <summary>When the owner closes the city, a player in a run can finish it first.</summary>
    [Fact]
    public async Task When_the_city_closes_players_can_finish_their_run()
    {
        using var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        await BeginTogether([ada]);
        // The running server reads this file from its data folder, and three seconds on the clock
        // are enough for it to notice.
        await File.WriteAllTextAsync(Path.Combine(folder, "notices.json"), """{ "Closed": "Back at noon." }""");
        clock.Turn(TimeSpan.FromSeconds(3));
        Assert.Equal((PushSystemMessageType.ServerMaintenance, "Back at noon."), await bo.Hear());
        // Another three seconds pass, and Ada must still be able to end her run in the usual way.
        clock.Turn(TimeSpan.FromSeconds(3));
        ada.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        Assert.False((await Settled(ada)).IsWin);
        ada.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
        Assert.Equal(1, (await ada.HearWhereTo()).SceneCfgId);
        clock.Turn(TimeSpan.FromSeconds(3));
        // Back in the city, she gets the same message that Bo got earlier.
        Assert.Equal(PushSystemMessageType.ServerMaintenance, (await ada.Hear()).Item1);
    }

    /// <summary>
    /// A player who loses the connection while a race is being prepared keeps the place for half a minute, and reads on return how things
    /// stand. Whoever joins a team while searching alone takes part once.
    /// </summary>
    [Fact]
    public async Task A_player_who_returns_in_time_still_takes_part_in_the_race()
    {
        // The race and its hall have the same number by chance of the tables: one is a game, the
        // other a scene.
        const int race = 11, hall = 11, city = 1;
        using var bo = await Enter("Bo");
        var ada = await Enter("Ada");
        await bo.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = race, CanAddOther = true });
        Assert.Equal(hall, (await bo.HearWhereTo()).SceneCfgId);
        await bo.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        // Tell brings no answer. The reply to this ping shows that the server has read what Ada
        // sent before, so Bo has an invitation to accept.
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
        ada.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = race });
        bo.Tell(LogicCmd.TeamMatchReady, new TeamReadyReq { IsReady = true });
        await ada.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = race, CanAddOther = true });
        var camps = (await Hear(ada, MatchStateProto.Waiting)).CampInfo;
        // Bo searched alone and then again with the team, but must be listed once. His account
        // comes first because he was the first to log in.
        Assert.Equal([bo.Account, ada.Account],
            camps.SelectMany(static camp => camp.PlayerList).Select(static one => one.AccountId).Order());
        Assert.Equal(hall, (await ada.HearWhereTo()).SceneCfgId);
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());

        // The first time Ada is back for the race; the second time it has begun without her.
        foreach (var (away, state, last) in new[] { (20, MatchStateProto.Waiting, hall), (40, MatchStateProto.None, city) })
        {
            ada.Dispose();
            // Thirty steps make a second, so Ada is away for 600 steps and then for 1200, on both
            // sides of the half minute.
            server.Step(away * 30);
            ada = await Player.Login(server, "Ada");
            await ada.EnterCity(0);
            await Hear(ada, state);
            // The scene is awaited, not checked once, since the server may need some steps to move
            // Ada there.
            await server.StepUntil(() => server.Online[ada.Account].Citizen is { Scene.Number: var scene } && scene == last);
        }
        ada.Dispose();
    }

    /// <summary>
    /// Ada asks for a match and dies while she waits, loses the connection, or can't load the hall. The match of the others begins without
    /// her, as soon as it can.
    /// </summary>
    [Theory]
    [InlineData(NightLap, "dies", 12)]
    [InlineData(Easy, "dies", 10)]
    [InlineData(NightLap, "loses the line", 12)]
    [InlineData(Easy, "loses the line", 10)]
    [InlineData(NightLap, "loads for ever", 41)]
    [InlineData(NightLap, "leaves the hall", 12)]
    public async Task Whoever_is_missing_holds_up_nobody(int game, string what, int seconds)
    {
        using var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        using var cleo = await Enter("Cleo");
        // The time runs from before Ada asks, so a wait caused by her would show in the limit at
        // the end.
        var since = server.Universe.Now;
        await Ask(ada, loads: what != "loads for ever");
        switch (what)
        {
            case "dies":
                lock (server.Universe.Door)
                    server.Online[ada.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Fall, 100));
                break;
            case "loses the line":
                ada.Dispose();
                break;
            case "leaves the hall":
                ada.Tell(LogicCmd.LeaveNowScene, new LeaveNowSceneReq());
                break;
        }
        await Ask(bo, loads: true);
        await Ask(cleo, loads: true);
        // The list names the two others in the order in which they asked, and Ada in no place.
        foreach (var player in new[] { bo, cleo })
            Assert.Equal([bo.Account, cleo.Account], (await Hear(player, MatchStateProto.Ready)).CampInfo
                .SelectMany(static camp => camp.PlayerList).Select(static one => one.AccountId));
        // The limit is widest for the case in which Ada stays connected but never finishes
        // loading, since the server gives a slow client some time.
        Assert.InRange(server.Universe.Now - since, 0, seconds);

        async Task Ask(Player player, bool loads)
        {
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = game, CanAddOther = true });
            // Players who wait for a loot run stay in the city; only the race has a hall that must
            // be loaded.
            if (game != NightLap)
                return;
            await player.HearWhereTo();
            if (loads)
                await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
    }

    /// <summary>Ada needs long to load the hall, and still longer for the race. The others wait for her only once.</summary>
    [Fact]
    public async Task A_slow_computer_delays_a_race_by_half_a_minute_at_most()
    {
        using var ada = await Enter("Ada");
        using var bo = await Enter("Bo");
        // About when the match would be ready if nobody were late. The delay is measured from
        // here.
        var due = server.Universe.Now + 10;
        foreach (var player in new[] { ada, bo })
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = NightLap, CanAddOther = true });
        await bo.HearWhereTo();
        await bo.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        // Ada uses up 18 seconds of the others' patience here, by loading the hall so late.
        await server.StepUntil(() => server.Universe.Now > due + 18, seconds: 40);
        await ada.HearWhereTo();
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        foreach (var player in new[] { ada, bo })
        {
            await Hear(player, MatchStateProto.Ready);
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        }
        // Bo alone loads the race, so the server has to begin it without Ada.
        await bo.HearWhereTo();
        await bo.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await server.StepUntil(() => server.Online[bo.Account].Citizen is { Scene: RaceCity { HasBegun: true } }, seconds: 40);
        // A wait of about 30 seconds in all. If it began anew for the race, 18 seconds in the hall
        // and 30 in the race would make 48.
        Assert.InRange(server.Universe.Now - due, 25, 33);
    }

    /// <summary>Ada loses the connection before a loot run, and then can't load it. Bo waits for her only once.</summary>
    [Fact]
    public async Task Whoever_is_late_delays_a_run_by_half_a_minute_at_most()
    {
        using var bo = await Enter("Bo");
        using (var ada = await Enter("Ada"))
        {
            foreach (var player in new[] { ada, bo })
                await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = Easy, CanAddOther = true });
            clock.Turn(TimeSpan.FromSeconds(9));
            await Hear(ada, MatchStateProto.Ready);
            // Ada says that she is ready and loses the connection directly afterwards, at the end
            // of the block.
            ada.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        }
        using var back = await Player.Login(server, "Ada");
        // These two requests bring Ada back without LoadingFinish, so for the server she goes on
        // loading.
        await back.Ask(GatewayCmd.EnterGame, new EnterGameReq());
        await back.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        var since = server.Universe.Now;
        bo.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await bo.HearWhereTo();
        await bo.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await Await(bo, PlayStage.Ready);
        // One wait of about half a minute covers both the lost connection and the loading; one for
        // each would take about twice as long.
        Assert.InRange(server.Universe.Now - since, 25, 33);
    }

    /// <summary>A game says that its player leaves, so the others don't wait as they do for one who has lost the connection.</summary>
    [Fact]
    public async Task Nobody_waits_for_a_player_who_has_left_the_game()
    {
        using var bo = await Enter("Bo");
        using (var ada = await Enter("Ada"))
        {
            foreach (var player in new[] { ada, bo })
                await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
            clock.Turn(TimeSpan.FromSeconds(9));
            await Hear(ada, MatchStateProto.Ready);
            // This message makes the difference from the test before: the server learns that Ada
            // is leaving before her connection ends.
            await ada.Ask(LogicCmd.StopMatch, new StopMatchReq());
        }
        var left = server.Universe.Now;
        bo.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        Assert.Equal(Store, (await bo.HearWhereTo()).SceneCfgId);
        // Five seconds are far below the half minute granted to somebody who might return.
        Assert.InRange(server.Universe.Now - left, 0, 5);
    }

    /// <summary>
    /// The filled cells of the trunk in the player's current scene. So in a run it shows what was
    /// loaded there, and in the city what is in the trunk at home.
    /// </summary>
    Cell[] Loaded(Player player) => [.. server.Online[player.Account].Citizen!.Goods.Trunk.Cells.Where(static cell => !cell.IsEmpty)];

    /// <summary>
    /// Uses the same folder and clock on each call, so a second server goes on with the data of the
    /// first. Port 0 lets the system choose a free one.
    /// </summary>
    Task<GameServer> Start() => GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0 }.SteppedBy(clock));

    /// <summary>
    /// For a new player, since it creates a role. Those who return log in and call EnterCity(0)
    /// instead.
    /// </summary>
    async Task<Player> Enter(string name)
    {
        var player = await Player.Login(server, name);
        await player.EnterCity(await player.Create(name));
        return player;
    }

    /// <summary>Waits until the players have been matched, and enters the run with them.</summary>
    async Task BeginTogether(List<Player> players)
    {
        // The players must have asked for the match before, and must end up in one run, since only
        // the first is watched for its stages.
        clock.Turn(TimeSpan.FromSeconds(9));
        foreach (var player in players)
        {
            await Hear(player, MatchStateProto.Ready);
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        }
        // A second loop, because the server sends nobody to the run before it has heard from the
        // others. Waiting within the first loop would hold up the test at the first player.
        foreach (var player in players)
        {
            await player.HearWhereTo();
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        await Await(players[0], PlayStage.Ready);
        clock.Turn(TimeSpan.FromSeconds(6));
        await Await(players[0], PlayStage.Going);
    }

    /// <summary>
    /// Empties the whole run, not just the player's floor: 400 units around the origin reach over
    /// the floors that lie side by side. The list is copied first, since Remove changes what is
    /// being searched.
    /// </summary>
    void SendGuardsAway(Player player)
    {
        lock (server.Universe.Door)
        {
            var run = server.Online[player.Account].Citizen!.Scene;
            foreach (var guard in run.Entities.Near<Npc>(Vector3.Zero, 400).ToArray())
                server.Features.Get<Neighbours>().Remove(guard);
        }
    }

    /// <summary>
    /// Reads updates until one has this state and drops those before it, so states have to be asked
    /// for in the order in which they come.
    /// </summary>
    static async Task<Veyra.Protocol.UserMatchData> Hear(Player player, MatchStateProto state)
    {
        while (true)
            if ((await player.Next(LogicCmd.UpdateUserLogicData)).MatchInfo is { State: { } told } match && told.State == state)
                return match;
    }

    static Task<FrameDataUpdate> Await(Player player, PlayStage stage) => player.Wait(frame => frame.PlayInfo?.Stage == stage);

    /// <summary>
    /// Steps the server until the condition holds. It counts as false while the player isn't in a
    /// loot run, so this can't be used to wait for something in the city.
    /// </summary>
    Task Until(Player player, Func<LootRun, Runner, bool> isTrue) =>
        server.StepUntil(() => server.Online[player.Account].Citizen is { Scene: LootRun run } citizen && isTrue(run, run.Of(citizen)!));

    /// <summary>
    /// Waits for the next report of a result and takes it from the messages of the player. A second
    /// call waits for another report.
    /// </summary>
    static async Task<TreasureSelfState> Settled(Player player)
    {
        while (true)
            if ((await player.Next(SceneCmd.UpdateUserData)).PlayData?.TreasureInfo is { } told)
                return told;
    }

    /// <summary>
    /// Adds up the bag of the current scene by item. A weapon has no heap, so it counts as one
    /// under its kind. Items that are missing have no entry, and reading one by index throws.
    /// </summary>
    Dictionary<int, int> Count(Player player)
    {
        lock (server.Universe.Door)
            return server.Online[player.Account].Citizen!.Goods.Bag.Cells.Where(static cell => !cell.IsEmpty)
                .GroupBy(static cell => cell.Heap?.Item ?? cell.Weapon!.Kind)
                .ToDictionary(static kind => kind.Key, static kind => kind.Sum(static cell => cell.Heap?.Count ?? 1));
    }

    /// <summary>
    /// The item must be in the bag, or this throws. The number is looked up anew for each request,
    /// since cells change as goods come and go.
    /// </summary>
    int CellOf(Player player, int item)
    {
        lock (server.Universe.Door)
            return server.Online[player.Account].Citizen!.Goods.Bag.FindItem(item)!.Number;
    }

    /// <summary>
    /// Books the things on the server as a gift, into the bag of the current scene. The test fails
    /// at once if the player can't take them.
    /// </summary>
    void Give(Player player, params (int Item, int Count)[] things)
    {
        var gift = new PBList<MailItem>();
        foreach (var (item, count) in things)
            gift.Add(new MailItem { Id = (uint)item, Num = (uint)count });
        lock (server.Universe.Door)
            Assert.True(server.Features.Get<Ledger>().Give(server.Online[player.Account].Citizen!, gift));
    }

    /// <summary>Returns a request to open the nearest thing with something in it.</summary>
    StartAbilityReq Open(Player player)
    {
        lock (server.Universe.Door)
        {
            var citizen = server.Online[player.Account].Citizen!;
            // The player must have been put beside such a thing before, since the search reaches
            // one unit and throws if it finds nothing.
            var thing = citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, 1).First(static thing => thing.Kind.DropGroup > 0);
            // The command depends on the state of the thing: the first row of the table whose
            // flags fit it decides what a client would offer.
            var offered = server.Tables.InteractContextMapping.Values.First(row =>
                FlagRules.Fits(thing, static (thing, flag) => thing.Has(flag), row.hostIncludeFlags, row.hostExcludeFlags));
            return new StartAbilityReq { CommandId = offered.activeCommandList[0], Target = new() { Entity = thing.Entity } };
        }
    }

    /// <summary>
    /// Searches within 30 units of the entrance, so it finds things near the start and throws if
    /// none fits.
    /// </summary>
    void Put(Player player, Func<Thing, bool> beside) =>
        Put(player, run => run.Entities.Near<Thing>(run.Rules.spawnPoint, 30).First(beside).Place);

    /// <summary>
    /// Moves the player on the server at once, without walking. Works only in a loot run, since the
    /// cast throws in other scenes.
    /// </summary>
    void Put(Player player, Func<LootRun, Vector3> where)
    {
        lock (server.Universe.Door)
        {
            var citizen = server.Online[player.Account].Citizen!;
            citizen.Scene.Teleport(citizen, where((LootRun)citizen.Scene));
        }
    }
}
