/*
 * Tests the missions, races and jobs of the game server by starting a server in the test and
 * talking to it as its clients would. A typical test logs players in, puts them at a mission's
 * ring, and then alternates between Act, which answers the current marks of a run, and
 * server.Step, which lets time pass, until the run has a result or the test's patience ends. Races
 * are driven by Drive instead, which hands timed positions straight to the run. Where a test ticks
 * or drives a run itself, it holds server.Universe.Door. One instance owns a data folder and a
 * clock, so a second server started with the same options goes on from what the first one stored.
 */
using System.Text.RegularExpressions;
using Content;
using Content.Recipes;
using Content.Steps;
using Engine.Assets;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.Authored;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>
/// Plays the city's missions with clients that have no game. The players go where a mark is, and do what is required there.
/// </summary>
public sealed class MissionTests : IDisposable
{
    /// <summary>
    /// Command numbers that Act sends with StartAbility: Take for a Thing that carries an item,
    /// Open for a Thing that has neither an item nor the flag of interactable furniture.
    /// </summary>
    const int Take = 6010007, Open = 6010015;

    /// <summary>
    /// Turning this clock moves the server's time on without waiting. It belongs to the options, so
    /// time that was turned for one server has also passed for the next one started by the same
    /// instance.
    /// </summary>
    readonly TurningClock clock = new();
    /// <summary>
    /// Kept for the whole life of the instance, because the tests of a restart must start the
    /// second server on the same data folder as the first.
    /// </summary>
    readonly ServerOptions options;

    /// <summary>
    /// xUnit creates an instance for each test case, so each case gets a folder of its own. Port 0
    /// asks the system for a free port, without which servers that run at the same time would
    /// compete for one.
    /// </summary>
    public MissionTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
            { GamePort = 0, WebPort = 0 }.SteppedBy(clock);

    /// <summary>
    /// The folder holds whatever the servers stored and, for the designers' example, a copy of
    /// project files in subfolders, hence the recursive deletion. Servers must be disposed of
    /// before this runs.
    /// </summary>
    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>Runs some cases at the same time. Each has a server and a clock of its own.</summary>
    static async Task AtOnce<T>(T[] cases, Func<MissionTests, T, Task> play)
    {
        // At most four cases play at the same time; the remaining ones wait for a place.
        using var places = new SemaphoreSlim(4);
        await Task.WhenAll(cases.Select(one => Task.Run(async () =>
        {
            // This stands before the try, so that the finally block gives back only a place that
            // was really taken.
            await places.WaitAsync();
            try
            {
                // The instance that xUnit made has just one folder and one clock, which the cases
                // would share. A new one per case keeps them apart. It is disposed of when the try
                // block ends, before the place is given to the next case.
                using var room = new MissionTests();
                await play(room, one);
            }
            catch (Exception fault)
            {
                // Awaiting WhenAll throws only one of the faults, so the message has to say which
                // case it came from. The first exception stays inside with its stack.
                throw new InvalidOperationException($"{one}: {fault.Message}", fault);
            }
            finally
            {
                places.Release();
            }
        })));
    }

    /// <summary>
    /// One player alone and two friends play the same mission in the same streets. Each must see only what belongs to his own run. Races
    /// through gates have a test of their own.
    /// </summary>
    [Fact]
    public Task Each_mission_can_be_played_from_its_ring_to_its_reward()
    {
        // The cases are listed from this one book, before any server runs. Play later puts the
        // chosen mission into the tables of its own server.
        var book = new Tables(options.PackageFolder).Missions;
        book.Look();
        // Play starts a mission at its ring, so those without one are left out. The list pattern
        // matches a stage whose one and only condition is PassGates; a single such stage excludes
        // the mission.
        var missions = book.All.Values.Where(static mission => mission.HasRing
            && !mission.stages.Any(static stage => stage.completionConditions is [PassGates]));
        // The name is there for the message of a fault; the number is what finds the mission in
        // the book.
        return AtOnce([.. missions.Select(static mission => (mission.main.missionProperties.missionName, mission.Number))],
            (room, one) => room.Play(book.All[one.Number]));
    }

    /// <summary>Copies the example out of the page about missions, word by word, builds it beside the others and plays it.</summary>
    [Fact]
    public async Task The_example_for_designers_builds_and_can_be_played()
    {
        var root = ProjectFolder.Find();
        // The copy lies inside the data folder, so Dispose removes it, and the build never writes
        // into the real project.
        var copy = Path.Combine(options.DataFolder, "project");
        foreach (var file in TextRecipe.Files(root).Concat(Directory.GetFiles(Path.Combine(root, "content/Missions")))
            .Concat(["content/Config/Tables/VehicleBase.csv", "content/Config/Tables/Item.csv"]).Distinct())
        {
            // Path.Combine returns its second argument alone if that is an absolute path. So
            // absolute names from GetFiles and relative ones such as
            // "content/Config/Tables/Item.csv" both lead to the right place under the copy.
            var target = Path.Combine(copy, Path.GetRelativePath(root, Path.Combine(root, file)));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // Distinct compares strings and can't see that an absolute and a relative name may
            // mean the same file. Overwriting makes a second copy harmless.
            File.Copy(Path.Combine(root, file), target, overwrite: true);
        }
        var page = File.ReadAllText(Path.Combine(root, "content/Missions/README.md"));
        // Group 1 is a file name between backticks, group 2 the text of the next fenced block. No
        // further backtick may stand between them, so a name that is merely mentioned in the prose
        // doesn't claim a later block. Singleline lets the dot match line breaks, and the lazy
        // match stops at the first closing fence.
        var blocks = Regex.Matches(page, @"`(\w+\.(?:mission\.json|texts))`[^`]*```\w*\n(.*?)```", RegexOptions.Singleline);
        // The page must show exactly one mission and one file of texts, the mission first: the
        // code below takes blocks[0] as the mission.
        Assert.Equal(2, blocks.Count);
        foreach (System.Text.RegularExpressions.Match block in blocks)
            File.WriteAllText(Path.Combine(copy, "content/Missions", block.Groups[1].Value), block.Groups[2].Value);
        Assert.Empty(Build());
        // The builder stores its results under their hash, so the catalogue has to translate the
        // known name of the mission file into the file that was made.
        var made = Catalogue.Read(Path.Combine(copy, "made", Catalogue.FileName))["Config/Data/Missions.json"];
        var book = new MissionBook(Path.Combine(copy, "made", made.Hash));
        book.Look();
        // A mission's name is "#" and its file name up to the first dot: "Some.mission.json" gives
        // "#Some".
        var name = "#" + blocks[0].Groups[1].Value.Split('.')[0];
        await Play(Assert.Single(book.All.Values, mission => mission.main.missionProperties.missionName == name));

        // The builder names fields that this game has no use for, and people who would stand in the road.
        File.WriteAllText(Path.Combine(copy, "content/Missions", blocks[0].Groups[1].Value),
            blocks[0].Groups[2].Value.Replace("\"missionProperties\"", "\"zoneID\": 4, \"missionProperties\"")
                .Replace("City Hospital: -4 0", "City Hospital: -4 1"));
        Assert.Equal([$"Missions/{blocks[0].Groups[1].Value}(3): 'zoneID' changes nothing here: the city has no zones",
            $"Missions/{blocks[0].Groups[1].Value}(6): Kira would stand in the road at \"City Hospital: -4 1\": "
                + "move the place back to the pavement, as in \"Corner Market: 1.5 0\""], Build());

        // The build runs when this is called; only turning the faults into text is put off until
        // somebody reads them. It can be called again after a file has changed.
        IEnumerable<string> Build()
        {
            // Source, destination and both recipes are given the copy, so that the build sees the
            // example and the later mistakes in it.
            var build = new ContentBuild(Path.Combine(copy, "content"), Path.Combine(copy, "made"),
                [new CopyStep("text", ".csv"), new RecipeStep(".mission.json", ".texts")], [new TextRecipe(copy), new MissionRecipe(copy)]);
            build.Run();
            return build.Faults.Select(static fault => fault.ToString());
        }
    }

    /// <summary>
    /// Logs in ada and bo, who are friends, and cem, who is alone, then keeps those whom the
    /// mission can use. A mission that one player can begin runs twice at the same time, so any
    /// mixing of two runs shows up. One that needs more players runs once, with ada and bo.
    /// </summary>
    async Task Play(MissionFile mission)
    {
        await using var server = await GameServer.Start(options);
        // A client asks for a mission by its number alone, so the server has to find it under this
        // number. This also lets a test play a mission from a book that it has just built.
        server.Tables.Missions.All[mission.Number] = mission;
        var players = new List<(Player Player, ulong Role)>();
        foreach (var who in new[] { "ada", "bo", "cem" })
        {
            var player = await Player.Login(server, who);
            var role = await player.Create(who);
            await player.EnterCity(role);
            players.Add((player, role));
        }
        await Befriend(players[0].Player, players[1].Player);
        var before = players.Select(player => Money(server, player.Role)).ToArray();
        // The players have only just entered the city and are not at the ring, so the request must
        // be refused. AskRaw hands back the reply itself, whose kind can then be checked.
        Assert.Equal(MessageKind.Error,
            (await players[0].Player.AskRaw(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number })).Kind);
        // There are three cases. If more than one player is needed, cem goes. If one is enough and
        // teams can't play, bo goes, and two strangers remain. If one is enough but teams may
        // play, all three stay: ada brings bo along, and cem plays alone.
        var isForOne = mission.main.missionProperties.missionMemberMinAmountLimit == 1;
        if (!isForOne)
            players.RemoveAt(2);
        else if (!mission.IsForTeams)
            players.RemoveAt(1);
        // Whoever is to take part has to be at the ring, including the friend who sends no request
        // himself.
        foreach (var (player, _) in players)
            Put(server, player, mission.main.activatePos);
        var runs = new List<MissionRun>();
        // Ada begins for herself or her team. In a mission for one, the last player in the list,
        // cem, begins a second run.
        foreach (var (player, role) in isForOne ? [players[0], players[^1]] : players[..1])
        {
            // A mission without predecessors is accepted by the client's request, as in the game.
            if (mission.main.preMissionGUIDs.Length == 0)
                await player.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
            else
                // The player can't accept this mission before completing others, so let the server begin it.
                lock (server.Universe.Door)
                    server.Features.Get<Missions>().Begin(mission.Number, CitizenOf(server, role));
            runs.Add(server.Features.Get<Runs>().Of(role)!);
        }
        // The number of players per run follows from the three cases: two runs of one player each,
        // one of two beside one of one, or a single run of two.
        Assert.Equal(!mission.IsForTeams ? [1, 1] : isForOne ? [2, 1] : [2], runs.Select(static run => run.Players.Count));
        // These tests take 30 steps for a second, so a round lasts a tenth of a second, and a
        // mission has about 400 rounds. One that hangs then fails with a description of where it
        // stands, where the loop would otherwise go on for ever.
        for (var patience = server.Universe.Now + 40; runs.Exists(static run => run.Result == null); server.Step(3))
            foreach (var run in runs)
            {
                Assert.True(server.Universe.Now < patience, Describe(server, run));
                // Where is evaluated lazily, so the result is looked at again before each player
                // acts. Players who belong to the other run are passed over.
                foreach (var (player, role) in players.Where(player =>
                    run.Result == null && run.Players.Exists(one => one.Role == player.Role)))
                    Act(server, run, player, role);
            }
        foreach (var run in runs)
        {
            // The reason is part of the message, since a lost run would otherwise only show that
            // it wasn't won.
            Assert.True(run.Result == RunResult.Won, $"The players don't win: {run.Result}, {run.Reason}");
            // Friends who come with the last stage stay for a while.
            if (mission.main.missionProperties.missionName == "#AllOfIt")
                Assert.False(Assert.Single(run.Units("ViktorHere")).IsGone);
            // A best time is kept for races and for nothing else: it must be above zero there and
            // not above zero in other missions.
            Assert.All(run.Players,
                player => Assert.Equal(mission.main.missionProperties.missionType == MissionType.Race, player.Best > 0));
        }
        for (var i = 0; i < players.Count; i++)
        {
            await players[i].Player.Next(SceneCmd.GameSettleNtf);
            // At least nine tenths of the pay must have arrived: with a pay of 1000, the balance
            // has to grow by 900 or more. There is no upper limit here.
            Assert.InRange(Money(server, players[i].Role), before[i] + mission.Pay * 9 / 10, long.MaxValue);
            Assert.All(mission.reward.things, thing => Assert.Contains($"thing {thing.item}", server.CountGoods(players[i].Role).Keys));
            // Once the run is settled, the player must be free for another mission.
            Assert.Null(server.Features.Get<Runs>().Of(players[i].Role));
            players[i].Player.Dispose();
        }
    }

    /// <summary>
    /// One player reports his position thirty times a second, the other one ten times. The result must depend only on when they pass the
    /// gates.
    /// </summary>
    [Fact]
    public async Task A_race_requires_all_gates_and_the_winner_earns_more()
    {
        await using var server = await GameServer.Start(options);
        var players = new List<(Player Player, ulong Role)>();
        foreach (var who in new[] { "ada", "bo" })
        {
            var player = await Player.Login(server, who);
            var role = await player.Create(who);
            await player.EnterCity(role);
            players.Add((player, role));
        }
        await Befriend(players[0].Player, players[1].Player);
        var mission = MissionOf(server, "WestLap");
        foreach (var (player, _) in players)
            Put(server, player, mission.main.activatePos);
        await players[0].Player.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        var run = server.Features.Get<Runs>().Of(players[0].Role)!;
        // Each player gets the car with his own index. He is put half a metre beside it before he
        // asks to get in.
        for (var i = 0; i < players.Count; i++)
        {
            var car = run.Units("Cars").ElementAt(i);
            Put(server, players[i].Player, car.Place + new Vector3(0.5f, 0, 0));
            await players[i].Player.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.Entity });
        }
        // The goal exists only while its stage is running, so the server is stepped until one of
        // the stages has it.
        Race? race = null;
        await server.StepUntil(() => (race = run.Stages.SelectMany(static stage => stage.Goals).OfType<Race>().FirstOrDefault()) != null);
        Assert.NotNull(race);
        // The goods are counted before anyone drives, so that the check below can show that the
        // rejected drives earned nothing.
        var (gates, owned) = (mission.areas.Select(static area => area.position).ToArray(), server.CountGoods());
        // Both drive the same path from the first car's place. Their times then differ only by
        // their speed.
        var way = gates.Prepend(run.Units("Cars").First().Place).ToArray();
        // How many variable messages of the second player have been read so far. HearToBeat
        // carries on from here, so a message is not counted in two calls.
        var heard = 0;
        lock (server.Universe.Door)
        {
            // Driving straight to the end doesn't count.
            Drive(run, race, run.Players[0], [gates[^4], gates[^3]], speed: 100, pause: 33);
            // Gates must be passed in order. The path led to the fourth and third from last
            // without the first one, so none counts.
            Assert.Equal(0, race.CountOf(run.Players[0]));
            // Driving faster than any car can doesn't count either.
            Drive(run, race, run.Players[0], way, speed: 60, pause: 33);
            // At twice the speed of the valid drive below, one or two gates may still slip
            // through, but not the lap.
            Assert.InRange(race.CountOf(run.Players[0]), 0, 2);
            // No reward may have been paid for either attempt.
            Assert.Equal(owned, server.CountGoods());
        }
        // The countdown to the best time stands still before the start and after the player's arrival, so it is told once each time.
        server.Step(90);
        // Three seconds have passed. Several messages may have come for other variables, but they
        // must agree on one countdown.
        Assert.Single((await HearToBeat()).Distinct());
        // The player at 29 metres per second is driven first although he must lose. Ranks come
        // from the times in the reports, which start at race.Start in both drives, and not from
        // the order in which the reports reach the run.
        lock (server.Universe.Door)
            Drive(run, race, run.Players[1], way, speed: 29, pause: 100);
        server.Step(45);
        // Stricter than before: exactly one message may have carried the countdown since the last
        // call, not just one value.
        Assert.Single(await HearToBeat());
        lock (server.Universe.Door)
        {
            Drive(run, race, run.Players[0], way, speed: 30, pause: 33);
            // The same way at 29 instead of 30 metres per second takes 30/29 of the time. For 2900
            // metres that is 100,000 ms against 96,667 ms, and 100,000 * 29 / 30 gives 96,667
            // again. The 20 ms of tolerance must cover the different pauses between reports, 33
            // and 100 ms.
            Assert.InRange(run.Players[1].Time * 29 / 30 - run.Players[0].Time, -20, 20);
        }
        await server.StepUntil(() => run.Result != null);
        Assert.Equal((RunResult.Won, 1, 2), (run.Result, run.Players[0].Rank, run.Players[1].Rank));
        // The winner gets the whole reward, the second player half of it, rounded down.
        Assert.Equal((mission.reward.money, mission.reward.money / 2), (run.Players[0].Money, run.Players[1].Money));
        // The result shows the time from the start, which is also the best one so far.
        MissionVariableSyncNtf result;
        // Messages about other variables, such as the countdown, come first and are skipped until
        // one has the time.
        do
            result = await players[0].Player.Next(SceneCmd.MissionVariableSyncNtf);
        while (!result.VariableList.Exists(static value => value.VariableGuid == "time"));
        // Both variables hold one number per player, in the order of run.Players.
        Assert.All(["time", "best"], name => Assert.Equal(run.Players.Select(static player => (int)player.Time),
            result.VariableList.Find(value => value.VariableGuid == name)!.VariableValue!.IntList));
        foreach (var (player, _) in players)
            player.Dispose();

        // Returns the countdown of the second player, as often as it was told since the last call.
        async Task<List<int>> HearToBeat()
        {
            // The second player is bo, whose value stands at index 1 of the list, as he does in
            // run.Players.
            var (bo, told) = (players[1].Player, new List<int>());
            // The round trip of the ping gives messages that were sent earlier the time to arrive
            // before they are counted.
            await bo.Ping();
            // Each message since the last call is taken from the queue, whether it has the
            // countdown or not; otherwise heard and the queue would no longer agree.
            for (; heard < bo.Count(SceneCmd.MissionVariableSyncNtf); heard++)
                if ((await bo.Next(SceneCmd.MissionVariableSyncNtf)).VariableList
                    .Find(static value => value.VariableGuid == "par") is { } par)
                    told.Add(par.VariableValue!.IntList[1]);
            return told;
        }
    }

    /// <summary>Everyone who has started a race is in its result, and the others are told who gives up.</summary>
    [Fact]
    public async Task A_player_who_gives_up_a_race_has_no_rank()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        foreach (var player in new[] { ada, bo })
            await player.EnterCity(await player.Create(player == ada ? "Ada" : "Bo"));
        await Befriend(ada, bo);
        // This race is chosen by its number. Both players are friends and stand at its ring, so
        // one request starts it for both.
        var mission = server.Tables.Missions.All[21];
        Put(server, ada, mission.main.activatePos);
        Put(server, bo, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        bo.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        // In the place of a rank, -1 marks a player who has given up and -2 one who is still
        // driving. When Ada gives up as well, her -2 becomes -1 in the second result.
        Assert.Equal(["Ada -2", "Bo -1"], Result(await bo.Next(SceneCmd.GameSettleNtf)));
        // Ada is still in the race, so she gets a tip with the name of the one who left.
        Assert.Equal(["Bo"], (await ada.Next(SceneCmd.Tip)).ParamList);
        ada.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        Assert.Equal(["Ada -1", "Bo -1"], Result(await ada.Next(SceneCmd.GameSettleNtf)));

        // Sorting the lines makes the check independent of the order of teams and players in the
        // message.
        static IEnumerable<string> Result(GameSettleNtf told) =>
            told.TeamList.SelectMany(static team => team.PlayerList).Select(static player => $"{player.Name} {player.ExtraParam2}").Order();
    }

    /// <summary>Players who don't know each other are matched, start in their cars, and have the city to themselves.</summary>
    [Fact]
    public async Task Matched_players_race_in_a_city_of_their_own()
    {
        // The first two are numbers from the tables: the race to look for and the scene in which
        // it is held. The third is the price of rental car 1; if the tables change it, this test
        // has to follow.
        const int nightLap = 11, secondCity = 10, rentOfFirst = 2000;
        await using var server = await GameServer.Start(options);
        var players = await MeetForNightLap(server);
        var before = players.Select(player => Money(server, player.Role)).ToArray();
        // Car 6 is refused and car 1 accepted. The balance checked below contains the price of car
        // 1 alone, so the refused request must not have cost anything.
        Assert.Equal(MessageKind.Error,
            (await players[0].Player.AskRaw(SceneCmd.PlayRentVehicle, new PlayRentVehicleReq { PlayVehicleId = 1, RentVehicle = 6 })).Kind);
        await players[0].Player.Ask(SceneCmd.PlayRentVehicle, new PlayRentVehicleReq { PlayVehicleId = 1, RentVehicle = 1 });
        // Both have to say that they are ready before they are sent to the race.
        foreach (var (player, _) in players)
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        foreach (var (player, _) in players)
        {
            // A player hears which scene to load and must report that it is loaded; the race's run
            // is waited for only after both have done so.
            Assert.Equal(secondCity, (await player.HearWhereTo()).SceneCfgId);
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        await server.StepUntil(() => server.Features.Get<Runs>().Of(players[1].Role) != null);
        var run = server.Features.Get<Runs>().Of(players[0].Role)!;
        Assert.Equal(2, run.Players.Count);
        // Seat 0 is the driver's seat. Nobody asked to get in, so the server must have seated
        // them.
        Assert.All(players, player => Assert.Equal(0, CitizenOf(server, player.Role).Seat?.Index));
        // The rented car has the colours in which it was offered.
        var offered = server.Tables.VehicleColor[server.Tables.VehicleRent[1].color].color;
        // The table writes colours as "#RRGGBB" with commas between them, so the numbers of the
        // car are turned into two hexadecimal digits each: 10, 0 and 255 give "#0A00FF".
        Assert.Equal(offered, string.Join(',', CitizenOf(server, players[0].Role).Seat!.Vehicle.State.BaseInfo!.ColorList
            .Select(static color => $"#{color.X:X2}{color.Y:X2}{color.Z:X2}")));
        Assert.Equal(before[0] - rentOfFirst, Money(server, players[0].Role));
        // The player who rented nothing drives for nothing.
        Assert.Equal(before[1], Money(server, players[1].Role));
        // A player who wrecks his car gets another one.
        var wreck = CitizenOf(server, players[1].Role).Seat!.Vehicle;
        lock (server.Universe.Door)
        {
            // The greatest possible damage destroys the car whatever its condition is.
            wreck.Vitals.Hurt(new Harm(HarmKind.Crash, double.MaxValue));
            // Deaths don't end a race for the others.
            for (var i = 0; i < 9; i++)
                run.CountDeath();
        }
        // A few steps let the server see the wreck before time jumps. The two turns of the clock
        // then skip the waits until the player is alive again and until he sits in a new car.
        server.Step(5);
        clock.Turn(TimeSpan.FromSeconds(4));
        await server.StepUntil(() => wreck.IsGone && !CitizenOf(server, players[1].Role).Vitals.IsDead);
        clock.Turn(TimeSpan.FromSeconds(2));
        await server.StepUntil(() => CitizenOf(server, players[1].Role).Seat?.Index == 0);

        var mission = MissionOf(server, "NightLap");
        // The race begins at the place of the mission's first unit and leads through its areas in
        // their order.
        var way = mission.areas.Select(static area => area.position).Prepend(mission.units[0].position).ToArray();
        lock (server.Universe.Door)
        {
            var race = run.Stages.SelectMany(static stage => stage.Goals).OfType<Race>().Single();
            // Drive counts from race.Start, so the time lost with the wreck doesn't matter here.
            // Bo at 30 metres per second beats Ada at 25.
            Drive(run, race, run.Players[1], way, speed: 30, pause: 33);
            Drive(run, race, run.Players[0], way, speed: 25, pause: 33);
        }
        // Strangers are teams of their own, so the result has two teams with one rank each.
        foreach (var (player, _) in players)
            Assert.Equal([1, 2], (await player.Next(SceneCmd.GameSettleNtf)).TeamList.Select(static team => team.Rank).Order());
        // The winner has rented nothing, so his balance grows by exactly the reward.
        Assert.Equal(before[1] + mission.reward.money, Money(server, players[1].Role));
        // Back in the city, the player can look for the next race at once.
        players[0].Player.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
        Assert.Equal(1, (await players[0].Player.HearWhereTo()).SceneCfgId);
        await players[0].Player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await players[0].Player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = nightLap });
        foreach (var (player, _) in players)
            player.Dispose();
    }

    /// <summary>
    /// A player with a slow computer has paid to enter the race, too. The race doesn't wait for him, but he can still win it.
    /// </summary>
    [Fact]
    public async Task A_player_who_loads_for_long_joins_the_running_race()
    {
        await using var server = await GameServer.Start(options);
        var players = await MeetForNightLap(server);
        // The first to look for the race loads quickly, the second slowly.
        var ((fast, first), (slow, second)) = (players[0], players[1]);
        var before = Money(server, second);
        foreach (var (player, _) in players)
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        // Both hear where to go, but only the fast one reports that his scene is loaded.
        foreach (var (player, _) in players)
            await player.HearWhereTo();
        await fast.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        server.Step(30);
        // After one second the race still waits for the slow player.
        Assert.Null(server.Features.Get<Runs>().Of(first));
        // Without any message from the slow player, the race must begin within 40 seconds.
        await server.StepUntil(() => server.Features.Get<Runs>().Of(first) != null, seconds: 40);
        // Ten seconds of the race go by before the slow player arrives.
        server.Step(300);

        await slow.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        server.Step(5);
        // He is put behind a wheel like those who were there at the start.
        Assert.Equal(0, CitizenOf(server, second).Seat?.Index);
        var mission = MissionOf(server, "NightLap");
        var way = mission.areas.Select(static area => area.position).Prepend(mission.units[0].position).ToArray();
        lock (server.Universe.Door)
        {
            var run = server.Features.Get<Runs>().Of(second)!;
            var race = run.Stages.SelectMany(static stage => stage.Goals).OfType<Race>().Single();
            // The players are found by role, because someone who joins late need not stand where
            // his place in the match would suggest.
            var (early, late) = (run.Players.Single(player => player.Role == first), run.Players.Single(player => player.Role == second));
            // Time lost at the start can't be made up for by driving faster than any car can.
            Drive(run, race, early, way, speed: 60, pause: 33, wait: 120);
            // After two minutes of standing, even 60 metres per second gives a modest average from
            // the start. No more than half of the gates may count all the same.
            Assert.InRange(race.CountOf(early), 1, way.Length / 2);
            // The fast player now waits five minutes and drives at 25, the slow one starts at
            // race.Start and drives at 30. So the one who came late has the shorter time and wins.
            Drive(run, race, early, way, speed: 25, pause: 33, wait: 300);
            Drive(run, race, late, way, speed: 30, pause: 33);
        }
        await slow.Next(SceneCmd.GameSettleNtf);
        // The late player gets the winner's whole reward.
        Assert.Equal(before + mission.reward.money, Money(server, second));
        foreach (var (player, _) in players)
            player.Dispose();
    }

    /// <summary>
    /// Bo loses the connection in the middle of a race, after Ada has arrived. He drives on where he was if he returns soon, and the race
    /// waits for him that long. Otherwise he begins at the last gate, in another car.
    /// </summary>
    [Theory]
    [InlineData(2, true)]
    [InlineData(25, true)]
    [InlineData(35, false)]
    public async Task A_driver_with_a_short_outage_drives_on(int seconds, bool drivesOn)
    {
        // The three cases put the limit between 25 and 35 seconds: up to 25 the driver keeps his
        // car and place, after 35 he doesn't.
        await using var server = await GameServer.Start(options);
        var players = await MeetForNightLap(server);
        var ((ada, first), (bo, second)) = (players[0], players[1]);
        foreach (var (player, _) in players)
            player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        foreach (var (player, _) in players)
        {
            await player.HearWhereTo();
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        await server.StepUntil(() => server.Features.Get<Runs>().Of(second) != null);
        var run = server.Features.Get<Runs>().Of(second)!;
        var way = MissionOf(server, "NightLap").areas.Select(static area => area.position).ToArray();
        // The place lies half-way between the second and the third gate, so that driving on from
        // there can be told from beginning at the second gate.
        var (car, place) = (CitizenOf(server, second).Seat!.Vehicle, Vector3.Lerp(way[1], way[2], 0.5f));
        lock (server.Universe.Door)
        {
            var race = run.Stages.SelectMany(static stage => stage.Goals).OfType<Race>().Single();
            // Ada finishes only in the cases in which Bo comes back in time. If she had also
            // finished in the case of 35 seconds, the race would not have stayed open for him that
            // long, and the check for a missing result would fail.
            if (drivesOn)
                Drive(run, race, run.Players.Single(player => player.Role == first), [car.Home.Place, .. way], speed: 30, pause: 33);
            // Bo passes the first two gates, which makes way[1] his last one. His car is then
            // moved to the chosen place.
            Drive(run, race, run.Players.Single(player => player.Role == second), [car.Home.Place, .. way[..2]], speed: 30, pause: 33);
            car.Move(place, default, default, server.Universe.Now);
            // Ada stands beside the car.
            CitizenOf(server, first).Seat!.Vehicle.Move(place + new Vector3(9, 0, 0), default, default, server.Universe.Now);
        }
        server.Step(5);
        // Ada sees the car before the outage; without this, its absence later would prove nothing.
        Assert.Contains(car, CitizenOf(server, first).SeenEntities);
        bo.Dispose();
        // The outage lasts this many seconds, at 30 steps each.
        server.Step(seconds * 30);
        // The car must not stand in the road while its driver is away.
        Assert.DoesNotContain(car, CitizenOf(server, first).SeenEntities);
        Assert.Null(run.Result);
        bo = await Player.Login(server, "bo");
        await bo.EnterCity(0);
        await server.StepUntil(() => CitizenOf(server, second).Seat != null);
        server.Step(5);
        var now = CitizenOf(server, second).Seat!.Vehicle;
        // After a short outage he sits in the same car at the same place, otherwise in a different
        // one at the second gate.
        Assert.Equal((drivesOn, drivesOn ? place : way[1]), (now == car, now.Place));
        // Ada must see the car again if he drives on. For the other case nothing is asked of her:
        // the list [now] contains the car by itself.
        Assert.Contains(now, drivesOn ? CitizenOf(server, first).SeenEntities : [now]);
        ada.Dispose();
        bo.Dispose();
    }

    /// <summary>Lets two strangers look for the same race. Returns them when they prepare for it.</summary>
    async Task<List<(Player Player, ulong Role)>> MeetForNightLap(GameServer server)
    {
        // The race to look for and the scene in which players wait have the same number, but come
        // from different tables.
        const int nightLap = 11, hall = 11;
        var players = new List<(Player Player, ulong Role)>();
        foreach (var who in new[] { "ada", "bo" })
        {
            var player = await Player.Login(server, who);
            var role = await player.Create(who);
            await player.EnterCity(role);
            players.Add((player, role));
            await player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = nightLap, CanAddOther = true });
            // Each is sent to the hall as soon as he begins to search; ada is there before bo has
            // even logged in. The pattern "is var there" is true for any value and just gives the
            // awaited message a name.
            Assert.Equal((hall, SceneTypeEnumProto.Match),
                await player.HearWhereTo() is var there ? (there.SceneCfgId, there.SceneType!.SceneType) : default);
        }
        foreach (var (player, _) in players)
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        // Both are in the hall now, so the time for finding opponents can be skipped.
        clock.Turn(TimeSpan.FromSeconds(11));
        // Updates about other things and about earlier states of the match are passed over until
        // the match is ready.
        foreach (var (player, _) in players)
            while ((await player.Next(LogicCmd.UpdateUserLogicData)).MatchInfo?.State?.State != MatchStateProto.Ready)
                continue;
        return players;
    }

    /// <summary>
    /// Drives a player along a path, at a speed in metres per second and with a pause in milliseconds between two reports. The player waits
    /// some seconds after the start.
    /// </summary>
    static void Drive(MissionRun run, Race race, RunPlayer player, Vector3[] way, float speed, int pause, int wait = 0)
    {
        // Times are in milliseconds and the wait in seconds. The path needs at least two points,
        // and the last two must differ, because their direction carries the path beyond its end by
        // two seconds of driving: 60 metres at a speed of 30.
        var time = race.Start + wait * 1000;
        var (place, next) = (way[0], 1);
        // Drive on beyond the finishing line.
        way = [.. way, way[^1] + Vector3.Normalize(way[^1] - way[^2]) * 2 * speed];
        // Each round is one report. The loop ends on reaching the last point without reporting it,
        // so only the added stretch makes sure that a position behind the last gate is reported.
        for (; next < way.Length; time += pause)
        {
            run.Drive(player, time, place);
            // The distance between two reports: 30 metres per second and 33 ms give 0.99 metres,
            // 29 and 100 ms give 2.9. If a point of the path is reached before that, the rest is
            // driven towards the next one, so corners don't slow the player down.
            for (var left = speed * pause / 1000; left > 0 && next < way.Length;)
            {
                var gap = way[next] - place;
                var step = Math.Min(gap.Length(), left);
                // A point within reach is taken over exactly instead of being calculated, so that
                // the comparison below can't fail by rounding. It also covers a gap of zero, which
                // has no direction.
                place = step < left ? way[next] : place + Vector3.Normalize(gap) * step;
                left -= step;
                if (place == way[next])
                    next++;
            }
        }
    }

    /// <summary>Interrupts missions in many ways. They must not hang or pay twice, and their ring must be open again.</summary>
    [Fact]
    public Task An_interrupted_mission_can_be_continued_or_repeated() => AtOnce<(string Name, int Stage, string What, bool GoesOn)>(
    [
        ("BlueLight", 2, "dies", true),
        ("LikeNew", 3, "dies", true),
        ("Juice", 1, "dies half-way", true),
        ("WarmSoup", 2, "dies half-way", true),
        ("BlueLight", 2, "loses his connection", true),
        ("LikeNew", 2, "loses his connection", true),
        ("LowTide", 2, "finds another server", true),
        ("Juice", 2, "finds another server", true),
        ("WrongBag", 4, "finds another server", true),
        ("BlueLight", 1, "stays away", false),
        ("Juice", 2, "stays away", true),
        ("WrongBag", 2, "is arrested", false),
        ("Juice", 2, "is arrested", false),
        ("LikeNew", 2, "wrecks the car", false),
        ("BlueLight", 3, "gives up", false),
        ("LikeNew", 2, "gives up", false),
        ("BackSeat", 2, "gives up in the taxi", false),
        ("BlueLight", 2, "is too late", false),
        ("BlueLight", 2, "dies too often", false),
        ("LowTide", 2, "is too late", false),
        ("LowTide", 1, "wrecks the boat", false),
        ("WrongBag", 2, "is seen", false),
        ("WrongBag", 2, "loses her", false),
        ("WrongBag", 2, "beats her too early", false),
        ("BlueLight", 1, "has done it before", true),
        ("LikeNew", 1, "has done it before", true),
        ("BackSeat", 1, "has done it before", true),
    ], static (room, one) => room.Interrupt(one.Name, one.Stage, one.What, one.GoesOn));

    /// <summary>
    /// Plays a mission until the given stage is the first one running, lets the interruption
    /// happen, and then expects the run to go on or to end without pay. Whatever happened, the
    /// mission must still be won afterwards, and the money checked at the end covers the whole
    /// test.
    /// </summary>
    async Task Interrupt(string name, int stage, string what, bool goesOn)
    {
        // Neither the server nor the player can be held by a using declaration, since both
        // variables are given new values when the server restarts or the player logs in again. The
        // finally block disposes of the current ones.
        var server = await GameServer.Start(options);
        var ada = await Player.Login(server, "ada");
        try
        {
            var role = await ada.Create("Ada");
            await ada.EnterCity(role);
            var mission = MissionOf(server, name);
            var before = Money(server, role);
            var run = await Begin();
            // The number of the first running stage decides; a second stage beside it would not
            // matter.
            PlayUntil(() => run.Stages is [{ What.missionID: var now }, ..] && now == stage);
            // Remembered for GoOn, which compares the stages after a break with these.
            var stages = Numbers();
            var citizen = CitizenOf(server, role);
            switch (what)
            {
                case "dies" or "dies half-way":
                    // One part of the goal is done at this point, for instance the first of
                    // several deliveries, and must not be lost by the death.
                    if (what != "dies")
                        PlayUntil(() => run.Stages[0].Goals[0].Count == 1);
                    var count = run.Stages[0].Goals[0].Count;
                    // Death and the 100 seconds after it happen under one lock, so the server
                    // can't step in between and react to the death before the time has run out.
                    lock (server.Universe.Door)
                    {
                        citizen.Vitals.Hurt(new Harm(HarmKind.Fall, double.MaxValue));
                        if (what != "dies")
                            run.Tick(100);
                    }
                    // The server needs some steps to notice the death before the player asks to
                    // return to life, and some more to bring him back into the run.
                    server.Step(6);
                    await ada.Ask(SceneCmd.Reborn, new RebornReq());
                    server.Step(6);
                    // The clock for the next place begins anew, even if it had run out.
                    Assert.Equal((count, true), (run.Stages[0].Goals[0].Count, run.Stages[0].Goals[0].Left != 0));
                    break;
                case "loses his connection" or "stays away":
                    ada.Dispose();
                    // The player counts as gone when the server has taken his citizen from the
                    // run, which happens some time after the connection ends.
                    await server.StepUntil(() => run.Players is [{ Citizen: null }]);
                    // Six minutes are longer than the server waits for a lone player, so the run
                    // ends without him.
                    if (what == "stays away")
                    {
                        clock.Turn(TimeSpan.FromMinutes(6));
                        await server.StepUntil(() => run.Result != null);
                    }
                    await ComeBack();
                    // The old run is over, but this mission goes on in a new one. After a mere
                    // loss of the connection the run has no result and simply continues.
                    if (run.Result != null && goesOn)
                        await GoOn();
                    break;
                case "finds another server":
                    // Some minutes have passed in the mission.
                    clock.Turn(TimeSpan.FromMinutes(6));
                    // The steps let the server work with the new time before the player and then
                    // the server disappear.
                    server.Step(6);
                    ada.Dispose();
                    await server.StepUntil(() => run.Players is [{ Citizen: null }]);
                    await server.DisposeAsync();
                    // A mission that began with a call has to be continued even when a whole day
                    // lies between the two servers.
                    if (mission.IsCall)
                        clock.Turn(TimeSpan.FromDays(1));
                    server = await GameServer.Start(options);
                    await ComeBack();
                    await GoOn();
                    break;
                case "has done it before":
                    // The mission is won once and then begun again. Both wins fall between the two
                    // balances that are compared at the end.
                    PlayUntil(() => run.Result != null);
                    await server.StepUntil(() => server.Features.Get<Runs>().Of(role) == null);
                    run = await Begin();
                    break;
                case "is arrested":
                    // The state is set directly, since no police are played here; the client then
                    // asks to be taken to the station as it would after an arrest.
                    citizen.State.Status!.IsArrested = true;
                    await ada.Ask(SceneCmd.TeleportToPoliceStation, new TeleportToPoliceStationReq());
                    break;
                case "wrecks the car" or "wrecks the boat" or "beats her too early":
                    lock (server.Universe.Door)
                        run.Units(name switch { "LikeNew" => "Car", "LowTide" => "Boat", _ => "Uma" })
                            .Single().Vitals!.Hurt(new Harm(HarmKind.Crash, double.MaxValue));
                    break;
                case "is seen" or "loses her":
                    // The film has to count as seen first, so that following her has begun.
                    ada.Tell(SceneCmd.MissionDisplayFinish, new MissionDisplayFinishReq { MissionUnique = run.Unique });
                    Vector3 there;
                    lock (server.Universe.Door)
                        there = run.Units("Uma").Single().Place;
                    // Two metres from Uma is too near, 90 metres is too far.
                    Put(server, ada, there + new Vector3(what == "is seen" ? 2 : 90, 0, 0));
                    break;
                case "dies too often":
                    // The player returns to life between the deaths as long as the run goes on.
                    // After the one that ends it, he stays dead, and the code for failed missions
                    // below revives him.
                    for (var i = 0; i < 5; i++)
                    {
                        lock (server.Universe.Door)
                            citizen.Vitals.Hurt(new Harm(HarmKind.Fall, double.MaxValue));
                        server.Step(6);
                        if (run.Result == null)
                            await ada.Ask(SceneCmd.Reborn, new RebornReq());
                    }
                    break;
                case "gives up" or "gives up in the taxi":
                    if (what != "gives up")
                        lock (server.Universe.Door)
                        {
                            // He must leave any other seat before he takes the one beside the
                            // taxi's driver.
                            citizen.Seat?.Free();
                            run.Units("Taxi").Cast<Veyra.Server.World.Vehicle>().Single().Seats[1].Take(citizen);
                        }
                    ada.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
                    await server.StepUntil(() => run.Result != null);
                    // A vehicle doesn't disappear with a player in it.
                    server.Step(12);
                    Assert.True(citizen.Seat is not { Vehicle: var car } || citizen.SeenEntities.Contains(car));
                    // Logging out and in again shows whether the server keeps offering or
                    // continuing a mission that was given up.
                    ada.Dispose();
                    await ComeBack();
                    // The server offers an open mission soon after greeting the player.
                    server.Step(36);
                    break;
                case "is too late":
                    await server.StepUntil(() =>
                    {
                        // Each step of the server adds ten seconds to the mission alone, so its
                        // time runs out quickly while the server's clock hardly moves.
                        lock (server.Universe.Door)
                            run.Tick(10);
                        return run.Result != null;
                    });
                    Assert.Equal("#Mission_TooLate", run.Reason);
                    break;
            }
            if (!goesOn)
            {
                // The run must have ended without a win and released the player, and nothing may
                // have been paid. The next attempt can begin only then.
                await server.StepUntil(() => run.Result is RunResult.Failed or RunResult.Left
                    && server.Features.Get<Runs>().Of(role) == null);
                Assert.Equal(before, Money(server, role));
                if (CitizenOf(server, role).Vitals.IsDead)
                    await ada.Ask(SceneCmd.Reborn, new RebornReq());
                // A mission with a ring starts from its beginning.
                if (!mission.IsCall)
                    run = await Begin();
                else
                {
                    // A mission that began with a call has no ring, so the player continues where he was.
                    await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
                    run = server.Features.Get<Runs>().Of(role)!;
                    // The mission goes on at the stage where it was interrupted and not at its
                    // first one.
                    Assert.Equal(stage, run.Stages[0].What.missionID);
                }
            }
            // From here on the cases are alike: whether the run continued or was begun anew, it
            // must be won.
            PlayUntil(() => run.Result != null);
            Assert.Equal((RunResult.Won, ""), (run.Result, run.Reason));
            await server.StepUntil(() => server.Features.Get<Runs>().Of(role) == null);
            // The lower limit proves that something was paid, the upper one that the reward came
            // once, with up to 30000 on top. If the mission was won twice, the sum of both
            // payments has to stay within these limits, too.
            Assert.InRange(Money(server, role), before + mission.reward.money / 2, before + mission.reward.money + 30000);

            // Begins the mission at its ring under harder conditions: a car already stands where
            // the mission wants to put its own. Returns the new run, which the caller has to store
            // in the shared variable.
            async Task<MissionRun> Begin()
            {
                Put(server, ada, mission.main.activatePos);
                // The player has parked where the mission's car belongs, and the car of the last attempt may stand there too.
                lock (server.Universe.Door)
                    foreach (var unit in mission.units.Where(static unit => unit.unitguid == "Car"))
                        server.Features.Get<Vehicles>().Put(server.Universe.City, "Sports", unit.position, unit.angleBar.Y);
                await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
                var begun = server.Features.Get<Runs>().Of(role)!;
                // After the start, no other vehicle within nine metres may touch the mission's
                // car, so the server must have dealt with the one in the way.
                lock (server.Universe.Door)
                    foreach (var car in begun.Units("Car").Cast<Veyra.Server.World.Vehicle>())
                        Assert.DoesNotContain(begun.Scene.Entities.Near<Veyra.Server.World.Vehicle>(car.Place, 9),
                            other => other != car && car.Touches(other, 0));
                return begun;
            }

            async Task ComeBack()
            {
                // The shared variable is replaced, so PlayUntil and the finally block use the new
                // connection.
                ada = await Player.Login(server, "ada");
                await ada.EnterCity(role);
            }

            async Task GoOn()
            {
                // A run can exist before it has stages, and the comparison needs them.
                await server.StepUntil(() => server.Features.Get<Runs>().Of(role) is { Stages.Count: > 0 });
                run = server.Features.Get<Runs>().Of(role)!;
                Assert.Equal(stages, Numbers());
            }

            int[] Numbers() => [.. run.Stages.Select(static stage => stage.What.missionID)];

            // Acts and steps until the condition holds, at most 40 seconds of the server's time.
            // It reads the variables for server, run and player anew in each round, so it also
            // works after a restart. If the condition holds from the start, nothing happens.
            void PlayUntil(Func<bool> isDone)
            {
                for (var patience = server.Universe.Now + 40; !isDone(); server.Step(4))
                {
                    Assert.True(server.Universe.Now < patience, Describe(server, run));
                    Act(server, run, ada, role);
                }
            }
        }
        finally
        {
            ada.Dispose();
            await server.DisposeAsync();
        }
    }

    /// <summary>A player who takes his time after the film still finds out whom to follow.</summary>
    [Fact]
    public async Task Whoever_has_to_be_followed_waits_with_a_mark_until_the_player_comes()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var mission = MissionOf(server, "WrongBag");
        Put(server, ada, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        var run = server.Features.Get<Runs>().Of(role)!;
        // For two minutes the client keeps saying that the film is over. Uma must not walk off in
        // that time.
        Listen(120);
        var uma = Assert.Single(run.Units("Uma"));
        var start = uma.Place;
        // Single also makes sure that there is no second mark beside the one on Uma.
        Assert.Equal((uma, true), run.Stages[0].Marks.Select(static mark => (mark.On, mark.IsInStreet)).Single());
        // Lerp starts at Uma, so 0.6 leaves the player at 60 percent of the distance between her
        // and the ring: nearer than before, but not beside her.
        Put(server, ada, Vector3.Lerp(start, mission.main.activatePos, 0.6f));
        Listen(10);
        // Coming nearer has started the second stage, in which she walks.
        Assert.Equal(2, Assert.Single(run.Stages).What.missionID);
        Assert.DoesNotContain(run.Stages[0].Marks, static mark => mark.IsInStreet || mark.IsOnMap);
        // In these ten seconds she has moved at least a metre, so she has started, and at most 30,
        // so she walks and doesn't jump.
        Assert.InRange(Vector3.Distance(start, uma.Place), 1, 30);

        // Lets time pass, in which the player sees the film and hears what is said.
        void Listen(double seconds)
        {
            for (var end = server.Universe.Now + seconds; server.Universe.Now < end; server.Step(30))
                ada.Tell(SceneCmd.MissionDisplayFinish, new MissionDisplayFinishReq { MissionUnique = run.Unique });
        }
    }

    /// <summary>
    /// Two friends begin a mission in which each has stages of his own. When one of them gives up or stays offline, the other can play it
    /// to its end.
    /// </summary>
    [Fact]
    public Task A_friend_who_leaves_holds_nobody_back() => AtOnce<(int Who, int[] Stages, bool GivesUp)>(
        [(0, [1], true), (1, [1], true), (0, [2, 3], true), (1, [2, 3], true), (1, [2], true), (0, [4], true),
            (0, [1], false), (0, [2, 3], false), (1, [2, 3], false)], static (room, one) => room.Leave(one.Who, one.Stages, one.GivesUp));

    /// <summary>Lets a player give up or lose the connection when exactly these stages are running.</summary>
    async Task Leave(int who, int[] stages, bool givesUp)
    {
        // The index says who leaves: 0 is ada, who begins the mission, and 1 is bo.
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        (Player Player, ulong Role)[] players = [(ada, await ada.Create("Ada")), (bo, await bo.Create("Bo"))];
        foreach (var (player, role) in players)
            await player.EnterCity(role);
        await Befriend(ada, bo);
        var mission = MissionOf(server, "FourHands");
        foreach (var (player, _) in players)
            Put(server, player, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        var run = server.Features.Get<Runs>().Of(players[0].Role)!;
        // The stages are compared as a sorted list, so [2, 3] means that both are running, and [2]
        // that the other one has already been completed.
        PlayUntil(() => run.Stages.Select(static stage => stage.What.missionID).Order().SequenceEqual(stages));
        if (givesUp)
            players[who].Player.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        else
            players[who].Player.Dispose();
        // Giving up and losing the connection both have to leave one player who is present, before
        // the rest is played.
        await server.StepUntil(() => run.Players.Count(static player => player.Citizen != null) == 1);
        PlayUntil(() => run.Result != null);
        Assert.Equal((RunResult.Won, ""), (run.Result, run.Reason));

        void PlayUntil(Func<bool> isDone)
        {
            // Only players who are in the run and online act. To reach [2] alone, ada has to stand
            // still while two stages are running: bo completes the third, and the second remains.
            // After he has left she acts again, since the run no longer has two players with two
            // stages.
            for (var patience = server.Universe.Now + 40; !isDone(); server.Step(3))
            {
                Assert.True(server.Universe.Now < patience, Describe(server, run));
                // The driver waits if the test needs the other one to be ahead.
                foreach (var (player, role) in players.Where(player =>
                    run.Players.Exists(one => one.Role == player.Role && one.Citizen != null)
                    && !(stages is [2] && run.Players.Count == 2 && run.Stages.Count == 2 && player.Role == players[0].Role)))
                    Act(server, run, player, role);
            }
        }
    }

    /// <summary>
    /// Bo has been offline for a while. His stages lead back to each other, and one of them takes all players along when it is completed.
    /// Until he is back, Ada's own stage goes on.
    /// </summary>
    [Fact]
    public async Task Stages_of_an_absent_player_neither_take_others_along_nor_follow_each_other_for_ever()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        // Stage 1 sends Ada to 2 and Bo to 3. Stage 2 needs an area that she doesn't enter, so it
        // stays open. Stages 3 and 4 have no conditions and lead to each other, and 3 would take
        // all players along. The car belongs to stage 4, so it shows when that stage begins again.
        var mission = new MissionFile
        {
            main = new MainMission { missionID = 99, Guid = "Mission99" },
            areas = [new SceneAreaInstance { unitguid = "Far", position = new Vector3(900, 0, 900) }],
            units = [new MissionUnit { unitguid = "Car", vehicle = "Van", position = new Vector3(-172, 0.15f, -229), stage = 4 }],
            stages =
            [
                new SubMission { missionID = 1, nextStages = [Next(2, PlayerID.Player1), Next(3, PlayerID.Player2)] },
                new SubMission { missionID = 2, completionConditions = [new AnyTeamMemberEnterAreaCondition { AreaGUID = "Far" }] },
                new SubMission { missionID = 3, allPlayerNextLevel = true, nextStages = [Next(4, PlayerID.AllPlayerInStage)] },
                new SubMission { missionID = 4, nextStages = [Next(3, PlayerID.AllPlayerInStage)] },
            ],
        };
        // Collects the number of each stage that the run reports, in order.
        var stages = new List<int>();
        lock (server.Universe.Door)
        {
            // Bo is no more than an entry without a citizen who was lost a minute ago; he needs no
            // client and no role of his own.
            var run = new MissionRun(server, server.Universe.City, mission, 1,
            [
                new RunPlayer(role, "Ada", 0) { Citizen = server.Universe.Citizens.Single() },
                new RunPlayer(role + 1, "Bo", 0) { LostAt = server.Universe.Now - 60 },
            ]);
            run.Advanced += (_, number) =>
            {
                stages.Add(number);
                // Stages that followed each other without a pause would never let Begin or Tick
                // return. Throwing after 50 of them ends the test instead of letting it hang.
                Assert.InRange(stages.Count, 1, 50);
            };
            run.Begin();
            // 600 rounds of a tenth of a second make a minute. Clock and run advance by the same
            // amount, since a run is given its time by Tick but the time of a loss is measured by
            // the server's clock.
            for (var i = 0; i < 600; i++)
            {
                clock.Turn(TimeSpan.FromSeconds(0.1));
                run.Tick(0.1);
                // The wreck is replaced when its stage begins again.
                if (i == 300)
                    Assert.Single(run.Units("Car")).Vitals!.Hurt(new Harm(HarmKind.Crash, double.MaxValue));
            }
            // Ada is still in her own stage, though Bo's third stage takes everyone along when a
            // player who is present completes it.
            Assert.Equal(2, run.Stages.Single(stage => stage.Players.Contains(run.Players[0])).What.missionID);
            // The car was destroyed after 30 seconds. That it is whole again shows that stage 4
            // has begun once more since then.
            Assert.False(Assert.Single(run.Units("Car")).Vitals!.IsDead);
        }
        // Without this, the test would also pass if Bo's stages had not followed each other at
        // all.
        Assert.Contains(4, stages);
    }

    /// <summary>
    /// Leads one kind of player to the stage with this number.
    /// </summary>
    static NextStage Next(int number, PlayerID who) => new() { nextStageID = number, nextStageUserID = [who] };

    /// <summary>
    /// Bo waits for a stage to which Ada's leads as well. If she completes hers, it takes him along to another one; if she gives up, he
    /// goes where he has waited.
    /// </summary>
    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 4)]
    public async Task A_player_who_waits_for_a_friend_is_sent_to_one_stage(bool givesUp, int next)
    {
        await using var server = await GameServer.Start(options);
        var players = new List<RunPlayer>();
        foreach (var name in new[] { "Ada", "Bo" })
        {
            var player = await Player.Login(server, name);
            var role = await player.Create(name);
            await player.EnterCity(role);
            players.Add(new(role, name, 0) { Citizen = CitizenOf(server, role) });
        }
        // Three stages share this condition. It stays unfulfilled until Ada is put at the place.
        var far = new[] { new AnyTeamMemberEnterAreaCondition { AreaGUID = "Far" } };
        var there = new Vector3(900, 0, 900);
        // Stage 1 sends Ada to 2 and Bo to 3, which has no condition and leads him to 4. As 2
        // names 4 as well, though for a third player who isn't there, Bo has to wait for Ada.
        // Completing 2 takes everyone to 5.
        var mission = new MissionFile
        {
            main = new MainMission { missionID = 99, Guid = "Mission99" },
            areas = [new SceneAreaInstance { unitguid = "Far", position = there }],
            stages =
            [
                new SubMission { missionID = 1, nextStages = [Next(2, PlayerID.Player1), Next(3, PlayerID.Player2)] },
                new SubMission { missionID = 2, completionConditions = far, allPlayerNextLevel = true,
                    nextStages = [Next(4, PlayerID.Player3), Next(5, PlayerID.AllPlayerInStage)] },
                new SubMission { missionID = 3, nextStages = [Next(4, PlayerID.AllPlayerInStage)] },
                new SubMission { missionID = 4, completionConditions = far },
                new SubMission { missionID = 5, completionConditions = far },
            ],
        };
        lock (server.Universe.Door)
        {
            var run = new MissionRun(server, server.Universe.City, mission, 1, players);
            run.Begin();
            // A few ticks are needed until stage 1 has split and Bo has passed through stage 3.
            for (var i = 0; i < 3; i++)
                run.Tick(0.1);
            // Stage 2 alone is running: Bo waits, and stage 4 has not begun for him.
            Assert.Equal(2, Assert.Single(run.Stages).What.missionID);
            if (givesUp)
                run.Leave(players[0]);
            else
            {
                players[0].Citizen!.Stand(there, default);
                // One tick is enough to complete her stage and begin the next.
                run.Tick(0.1);
            }
            Assert.Equal(next, Assert.Single(run.Stages).What.missionID);
            // Whoever is still in the run has to be in this one stage: both players in stage 5, or
            // Bo alone in stage 4.
            Assert.Equal(run.Players, run.Stages[0].Players);
        }
    }

    /// <summary>
    /// Two couriers are dead, or one of them is offline, when their time is over. The first who is back gets new time, as if he were alone;
    /// the second joins him without changing it.
    /// </summary>
    [Theory]
    [InlineData("both die", 0)]
    [InlineData("both die", 1)]
    [InlineData("Bo is offline", 0)]
    [InlineData("Bo is offline", 1)]
    public async Task Couriers_get_new_time_if_it_ran_out_while_none_could_deliver(string what, int first)
    {
        await using var server = await GameServer.Start(options);
        var players = new[] { await Player.Login(server, "ada"), await Player.Login(server, "bo") };
        var team = new List<RunPlayer>();
        // Names are counted from the players who are already in the team: Player0, then Player1.
        // Both belong to team 0.
        foreach (var player in players)
        {
            var role = await player.Create($"Player{team.Count}");
            await player.EnterCity(role);
            team.Add(new(role, $"Player{team.Count}", 0) { Citizen = CitizenOf(server, role) });
        }
        var soup = MissionOf(server, "WarmSoup");
        MissionRun run;
        lock (server.Universe.Door)
        {
            // The run is added to those of the server, so that the server steps it and finds it
            // again for a player who comes back. It begins at the delivery itself and skips the
            // stages before it.
            run = server.Features.Get<Runs>().Add(server.Universe.City, soup, 1, team);
            run.Begin(soup.stages.Single(static stage => stage.completionConditions is [DeliverGoods]).missionID);
        }
        var door = run.Stages[0].Goals[0];
        // In the other case ada alone dies, and bo's connection ends just below. Either way nobody
        // is left who could deliver.
        foreach (var player in what == "both die" ? players : [players[0]])
            lock (server.Universe.Door)
                server.Online[player.Account].Citizen!.Vitals.Hurt(new Harm(HarmKind.Fall, double.MaxValue));
        if (what != "both die")
            players[1].Dispose();
        // The server must know of the deaths and the loss before the time runs out; otherwise the
        // run would simply be too late and fail.
        server.Step(6);
        lock (server.Universe.Door)
            run.Tick(100);
        // The time is used up, yet the run has not failed.
        Assert.Equal((null, 0), (run.Result, door.Left));

        await ComeBack(first);
        // The first who is back gets new time in milliseconds, between 20 seconds and 200.
        Assert.InRange(door.Left!.Value, 20_000, 200_000);
        var left = door.Left;
        await ComeBack(1 - first);
        // The second changes nothing: the time has only run on, by at least 1 ms and at most two
        // seconds. New time would make the number jump up.
        Assert.InRange(door.Left.Value, left.Value - 2000, left.Value - 1);
        Assert.Null(run.Result);
        foreach (var player in players)
            player.Dispose();

        async Task ComeBack(int who)
        {
            // A player with a citizen is dead but online and asks to return to life. One without
            // has been offline, which only happens to bo, so the name for the login is fixed.
            if (team[who].Citizen != null)
                await players[who].Ask(SceneCmd.Reborn, new RebornReq());
            else
            {
                players[who] = await Player.Login(server, "bo");
                await players[who].EnterCity(team[who].Role);
            }
            server.Step(6);
            Assert.True(team[who].IsHere);
        }
    }

    /// <summary>Two teams deliver against each other. When one has given up, the other one's last delivery ends the match.</summary>
    [Fact]
    public async Task A_team_does_not_wait_for_one_that_has_given_up()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var (first, second) = (await ada.Create("Ada"), await bo.Create("Bo"));
        await ada.EnterCity(first);
        await bo.EnterCity(second);
        var mission = MissionOf(server, "TwoKitchens");
        MissionRun run;
        lock (server.Universe.Door)
        {
            var courier = CitizenOf(server, first);
            // The last number of each player is his team: the two play against each other, in
            // teams 0 and 1. The units are left out, as the test only needs the doors.
            run = server.Features.Get<Missions>().Play(courier.Scene, mission.WithoutUnits(),
                [new(first, "Ada", 0) { Citizen = courier }, new(second, "Bo", 1) { Citizen = CitizenOf(server, second) }])!;
            server.Features.Get<Runs>().GiveUp(second);
            var doors = run.Stages[0].Goals.OfType<Delivery>().Single();
            // One round is a second of the mission. The courier is put at the door that his mark
            // shows, and the tick counts the delivery. If he has no mark at the moment, only time
            // passes.
            for (var seconds = 0; run.Result == null && doors.CountOf(run.Players[0]) < doors.Most; seconds++)
            {
                // Ten minutes without an end mean that the deliveries have come to a halt.
                Assert.InRange(seconds, 0, 600);
                if (run.Stages[0].MarksOf(run.Players[0]).FirstOrDefault() is { Place: var door })
                    courier.Stand(door, default);
                run.Tick(1);
            }
            // The loop stops as soon as the last delivery is counted, so the run gets one more
            // tick in which to settle the match.
            run.Tick(1);
        }
        Assert.Equal(RunResult.Won, run.Result);
    }

    /// <summary>
    /// The car of a mission is there only for its players. While one of them drives it, others see it too, but they can't get in.
    /// </summary>
    [Fact]
    public async Task Others_see_the_car_of_a_mission_while_it_is_driven()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var (driver, other) = (await ada.Create("Ada"), await bo.Create("Bo"));
        await ada.EnterCity(driver);
        await bo.EnterCity(other);
        var mission = MissionOf(server, "LikeNew");
        Put(server, ada, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        var car = (Veyra.Server.World.Vehicle)server.Features.Get<Runs>().Of(driver)!.Units("Car").Single();
        // Both stand three metres from the car, on opposite sides, so distance can't be the reason
        // why Bo doesn't see it.
        Put(server, ada, car.Place + new Vector3(-3, 0, 0));
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.Entity });
        Put(server, bo, car.Place + new Vector3(3, 0, 0));
        // Ada sits in the car, but it has not moved yet, and that is not enough to make it visible
        // to others.
        Assert.False(DoesBoSeeIt());
        lock (server.Universe.Door)
            car.Move(car.Place + new Vector3(20, 0, 0), car.Turn, default, server.Universe.Now);
        // The car is 20 metres away now, so Bo is put beside it again.
        Put(server, bo, car.Place + new Vector3(3, 0, 0));
        Assert.True(DoesBoSeeIt());
        // Bo asks for seat 1, because seat 0 is taken by Ada and would be refused for that reason
        // alone.
        var ride = new OnVehicleReq { VehicleEntity = car.Entity, TargerSeatIndex = 1 };
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.OnVehicle, ride)).Kind);
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        // As soon as nobody drives it, the car is hidden from him again.
        Assert.False(DoesBoSeeIt());

        bool DoesBoSeeIt()
        {
            // What a citizen sees is brought up to date while the server steps, so the question
            // can't be answered directly after a change.
            server.Step(12);
            return CitizenOf(server, other).SeenEntities.Contains(car);
        }
    }

    /// <summary>Rings that touch would offer two things at once, and their names would overlap.</summary>
    [Fact]
    public async Task Mission_rings_do_not_touch()
    {
        await using var server = await GameServer.Start(options);
        (string Name, Vector3 Place)[] rings = [
            .. server.Tables.Missions.All.Values.Where(static mission => mission.HasRing)
                .Select(static mission => (mission.main.Guid, mission.main.activatePos)),
            .. server.Tables.WorldQuest.Values.Select(static job => ($"Job {job.id}", job.acceptPosition))];
        // Each ring is compared only with those after it, so a pair is reported once and no ring
        // is compared with itself. Jobs are in the same list, as they have rings as well. The
        // names of a pair that is closer than six metres appear in the message of the failed test.
        Assert.Empty(rings.SelectMany((ring, number) => rings[(number + 1)..].Where(other => Vector3.Distance(ring.Place, other.Place) < 6)
            .Select(other => $"{ring.Name} and {other.Name}")));
    }

    /// <summary>
    /// A call offers its mission, which the player can accept anywhere. If he gives up, the mission waits at its ring and nobody calls
    /// again.
    /// </summary>
    [Fact]
    public async Task A_call_offers_its_mission_once()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var runs = server.Features.Get<Runs>();
        var juice = server.Tables.Missions.All[1];
        var accept = new AcceptMissionReq { MainMissionId = juice.Number };
        await BeFree();
        // Earlier messages of this kind just list missions; the first one that is a call ends the
        // loop.
        while ((await ada.Next(SceneCmd.PushMissionInfo)) is { IsCalling: false })
        {
        }
        // A call is only an offer: nothing has begun without her answer.
        Assert.Null(runs.Of(role));
        // She has not been put at the ring, so it is the call that allows her to accept from here.
        await ada.Ask(SceneCmd.AcceptMission, accept);
        Assert.Equal(juice, runs.Of(role)?.Mission);
        ada.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
        await server.StepUntil(() => runs.Of(role) == null);
        await BeFree();
        // Enough time has passed for another call, and none has begun the mission.
        Assert.Null(runs.Of(role));
        // The call is used up, so the same request is refused away from the ring and accepted once
        // she stands there.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.AcceptMission, accept)).Kind);
        Put(server, ada, juice.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, accept);
        // If it fails, she can try again at once.
        Fail();
        await ada.Ask(SceneCmd.AcceptMission, accept);
        server.Step(10);
        // The failure of the first attempt must not end the second one, even after some steps.
        Assert.True(runs.Of(role) is { Result: null });
        // In another scene she can't, but the offer waits until she is back.
        Fail();
        await Move(Room.Here);
        await BeFree();
        // Refused returns the reason, which must be the scene and not, for instance, a lost offer.
        Assert.Equal(Refusal.CityOnly, await ada.Refused(SceneCmd.AcceptMission, accept));
        await Move(Veyra.Server.World.City.Here);
        // She has not gone to the ring again, so the offer has survived the visit to the other
        // scene.
        await ada.Ask(SceneCmd.AcceptMission, accept);
        Assert.Equal(juice, runs.Of(role)?.Mission);

        void Fail()
        {
            lock (server.Universe.Door)
                runs.Of(role)!.Fail("");
        }

        async Task Move(int scene)
        {
            // The server moves her, and the client goes through the same exchange as on any change
            // of scene: it hears where to go and reports that it has loaded.
            server.Features.Get<Scenes>().Send(ada.Account, server.Universe.Open(new(scene))!);
            Assert.Equal(scene, (await ada.HearWhereTo()).SceneCfgId);
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }

        // The server checks once per second whether to call, and ends a call after a minute without an answer.
        async Task BeFree()
        {
            // Four rounds pass more than 160 seconds, enough for a call to come and to run out.
            // The 36 steps are a little more than a second, so the server checks at least once per
            // round, and the message in between ends whatever is being shown to her.
            for (var i = 0; i < 4; i++)
            {
                server.Step(36);
                ada.Tell(SceneCmd.MissionDisplayFinish, new MissionDisplayFinishReq());
                server.Step(3);
                clock.Turn(TimeSpan.FromSeconds(40));
            }
        }
    }

    /// <summary>A friend has finished the mission without the player, and the server has restarted since.</summary>
    [Fact]
    public async Task A_player_absent_at_the_end_gets_the_reward_once()
    {
        var server = await GameServer.Start(options);
        var (ada, bo) = (await Player.Login(server, "ada"), await Player.Login(server, "bo"));
        var (first, second) = (await ada.Create("Ada"), await bo.Create("Bo"));
        await ada.EnterCity(first);
        await bo.EnterCity(second);
        await Befriend(ada, bo);
        var mission = MissionOf(server, "BlueLight");
        Put(server, ada, mission.main.activatePos);
        Put(server, bo, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        var run = server.Features.Get<Runs>().Of(first)!;
        var before = Money(server, second);
        bo.Dispose();
        // Bo took part from the start and is lost before anything is completed, so he still has a
        // claim to the reward.
        await server.StepUntil(() => run.Players[1].Citizen == null);
        for (; run.Result == null; server.Step(4))
            Act(server, run, ada, first);
        // The win alone doesn't change the balance of the one who is away.
        Assert.Equal((RunResult.Won, before), (run.Result, Money(server, second)));
        ada.Dispose();
        // The first visit pays the reward. The second one, after another restart, has to find
        // exactly the same money and experience, which fails if the server forgets that it has
        // paid.
        for (var visit = 0; visit < 2; visit++)
        {
            await server.DisposeAsync();
            server = await GameServer.Start(options);
            using var back = await Player.Login(server, "bo");
            await back.EnterCity(second);
            await server.StepUntil(() => Money(server, second) == before + mission.reward.money);
            Assert.Equal((ulong)mission.reward.exp, server.Features.Get<Levels>().Find(second).RoleExp);
        }
        await server.DisposeAsync();
    }

    /// <summary>
    /// The tables write names with a leading "#", which callers leave out. Single throws if no
    /// mission or more than one has the name.
    /// </summary>
    static MissionFile MissionOf(GameServer server, string name) =>
        server.Tables.Missions.All.Values.Single(mission => mission.main.missionProperties.missionName == "#" + name);

    /// <summary>
    /// Takes the lock while it goes through the citizens. A thread that already holds it can take
    /// it again, so this can also be called from inside a lock. It throws if the role has no
    /// citizen at the moment, for example during an outage.
    /// </summary>
    static Citizen CitizenOf(GameServer server, ulong role)
    {
        lock (server.Universe.Door)
            return server.Universe.Citizens.Single(citizen => citizen.Role.Id == role);
    }

    /// <summary>Each frame of the server checks a third of the missions.</summary>
    [Fact]
    public async Task Five_hundred_missions_take_little_time_per_frame()
    {
        const int count = 500, rounds = 3000;
        // The limit in milliseconds for the share of one frame.
        const double most = 1;
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var far = new SceneAreaInstance { unitguid = "Far", position = new Vector3(900, 0, 900) };
        var mission = new MissionFile
        {
            main = new MainMission { missionID = 99, Guid = "Mission99" }, areas = [far],
            stages = [new SubMission
            {
                // None of these comes true: the area is far away, the countdown lasts for weeks,
                // and the player stays on foot. So all the runs keep their four goals during the
                // whole measurement.
                missionID = 1, completionConditions =
                [
                    new AnyTeamMemberEnterAreaCondition { AreaGUID = "Far" }, new TeamMemberEnterAreaCondition { AreaGUID = "Far" },
                    new CountdownCondition { TimeMilliseconds = int.MaxValue }, new EnterVehicleCondition(),
                ],
            }],
        };
        var best = double.MaxValue;
        // The lock is held throughout, which keeps the server's own steps out of the measured
        // time.
        lock (server.Universe.Door)
        {
            var citizen = server.Universe.Citizens.Single();
            // The runs share mission and citizen but have numbers and player entries of their own,
            // as each keeps its own state.
            var runs = Enumerable.Range(1, count).Select(number =>
                new MissionRun(server, citizen.Scene, mission, (uint)number, [new RunPlayer(role, "Ada", 0) { Citizen = citizen }]))
                .ToArray();
            foreach (var run in runs)
                run.Begin();
            // The first rounds are slower, since the code isn't optimised yet.
            for (var i = 0; i < rounds && best > most / 4; i++)
            {
                // The rounds end early once a quarter of the limit is reached, since more of them
                // could not change the verdict.
                var start = System.Diagnostics.Stopwatch.GetTimestamp();
                foreach (var run in runs)
                    run.Tick(0.1);
                // A round ticks all the missions, which the server spreads over three frames: 1.2
                // ms for a round count as 0.4 ms per frame. The best round counts, because other
                // work on the machine can only make a round slower.
                best = Math.Min(best, System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds / 3);
            }
        }
        Console.WriteLine($"{count} missions with {4 * count} goals take {best:0.000} ms of a frame.");
        Assert.InRange(best, 0, most);
    }

    [Fact]
    public async Task Each_pizza_is_delivered_and_paid_once()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var (quest, pizza) = (server.Tables.WorldQuest[1], server.Tables.DeliveryPizza[1]);
        // She is not at the place of the job yet, so it must be refused.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = 1 })).Kind);
        Put(server, ada, quest.acceptPosition);
        await ada.Ask(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = 1 });
        // The doors are chosen by the server, so the test has to read them from the message about
        // the job.
        var doors = (await Told()).QuestInfo!.Pizza!.PizzaPositionList.Select(static door => door.CfgId).ToArray();
        Assert.Equal(pizza.randomNum, doors.Length);
        var before = Money(server, role);
        // For each door there are three refusals around one success: from too far away, on arrival
        // but too soon, and again after the delivery. The 20 seconds in between make the time
        // plausible.
        foreach (var door in doors)
        {
            var there = new DeliverPizzaReq { PositionId = door };
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DeliverPizza, there)).Kind);
            Put(server, ada, server.Tables.DeliverPizzaPosition[door].position);
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DeliverPizza, there)).Kind);
            clock.Turn(TimeSpan.FromSeconds(20));
            await ada.Ask(SceneCmd.DeliverPizza, there);
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DeliverPizza, there)).Kind);
        }
        // Each door pays once, and the extra comes once for the whole job: 3 doors at 100 with an
        // extra of 50 give 350.
        Assert.Equal(before + pizza.money * doors.Length + pizza.moneyExtra, Money(server, role));
        Assert.Equal((ulong)pizza.exp, server.Features.Get<Levels>().Find(role).RoleExp);

        async Task<WorldQuestProto> Told()
        {
            // Updates about other data of the player are skipped until one contains the job.
            while (true)
                if ((await ada.Next(SceneCmd.UpdateUserData)).WorldQuestInfo?.QuestInfo is { } told)
                    return told;
        }
    }

    /// <summary>Matches, missions and jobs exclude each other, in whatever order the player asks for them.</summary>
    [Fact]
    public async Task A_player_with_a_job_finds_no_match_and_a_searching_one_no_job()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        Put(server, ada, server.Tables.WorldQuest[1].acceptPosition);
        var (job, match) = (new AcceptWorldQuestReq { QuestCfgId = 1 }, new StartMatchReq { DungeonCfgId = 1 });
        await ada.Ask(SceneCmd.AcceptWorldQuest, job);
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(LogicCmd.StartMatch, match));
        // Ending the job frees her without any delivery, so the same search that was just refused
        // is accepted.
        await ada.Ask(SceneCmd.FinishWorldQuest, new FinishWorldQuestReq { QuestCfgId = 1 });
        await ada.Ask(LogicCmd.StartMatch, match);
        Assert.Equal(Refusal.LooksForMatch, await ada.Refused(SceneCmd.AcceptWorldQuest, job));
    }

    /// <summary>Forms a team of two players.</summary>
    static async Task Befriend(Player ada, Player bo)
    {
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        // The invitation has to reach bo before he can accept it. This takes one update out of his
        // queue.
        await bo.Next(LogicCmd.UpdateUserLogicData);
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
    }

    /// <summary>Does what a mission's marks ask for. Films and dialogues count as finished.</summary>
    static void Act(GameServer server, MissionRun run, Player player, ulong role)
    {
        // One round of a player: finds his next mark, brings him there, reports films as finished
        // and then sends the request that fits what the mark is on. The caller repeats this and
        // steps the server in between, as a single round need not complete anything.
        var citizen = server.Universe.Citizens.Single(one => one.Role.Id == role);
        int[] films = [.. run.Stages.SelectMany(static stage => stage.What.presentationContents)
            .OfType<Cutscene>().Select(static film => film.cutsceneResourcePath)];
        // The first mark of the stages to which this player belongs. The cast to a nullable type
        // makes the result null when there is no mark, instead of an empty mark at the origin.
        var next = run.Stages.Where(stage => stage.Players.Any(other => other.Role == role))
            .SelectMany(stage => stage.MarksOf(run.Players.Find(one => one.Role == role)!)).Cast<Mark?>().FirstOrDefault();
        // Such a stage asks for any vehicle and not for a certain one. A player on foot gets a car
        // at his feet, which is then treated like a mark.
        if (citizen.Seat == null && run.Stages.Any(static stage => stage.What.completionConditions is [EnterVehicleCondition]))
            next = new Mark(citizen.Role.Place, server.Features.Get<Vehicles>().Put(citizen.Scene, "Sports", citizen.Role.Place, 0));
        if (next?.On is Veyra.Server.World.Vehicle { Seats: [{ Person: not null }, ..] } taxi)
        {
            // The taxi's driver would need a client that steers. Put the taxi at its destination, with the player behind it.
            taxi.Move(run.MarkOf("Stop").Place, default, default, server.Universe.Now);
            // Nine metres away he is near enough to follow and not in the way. With next set to
            // null, the code below neither moves him again nor lets him get in.
            Teleport(player, citizen, taxi.Place + new Vector3(9, 0, 0));
            next = null;
        }
        else if (next is not { IsFollowed: true })
        {
        }
        else if (run.Units("Uma").FirstOrDefault() is Npc uma)
        {
            // The follower must stay behind Uma, who would need a client to walk. Put her at her destination.
            uma.PutAt(run.MarkOf("Police").Place);
            Teleport(player, citizen, uma.Place + new Vector3(9, 0, 0));
            next = null;
        }
        // Marks that need not be followed arrive here unchanged; the two special cases above have
        // already placed the player.
        if (next is { } mark)
        {
            // In a vehicle other than the one that is marked, the player takes it along to the
            // mark. If he already sits in the marked one, he stays where he is.
            if (citizen.Seat is { } seat && mark.On != seat.Vehicle)
            {
                seat.Vehicle.Move(mark.Place, seat.Vehicle.Turn, default, server.Universe.Now);
                citizen.Stand(mark.Place, default);
            }
            else if (citizen.Seat == null && Vector3.Distance(citizen.Role.Place, mark.Place) > 0.9f)
                Teleport(player, citizen, mark.Place + new Vector3(0.3f, 0, 0));
        }
        // This is sent in each round, whether anything is being shown or not, together with one
        // message for each film of the running stages.
        player.Tell(SceneCmd.MissionDisplayFinish, new MissionDisplayFinishReq { MissionUnique = run.Unique });
        foreach (var film in films)
            player.Tell(SceneCmd.FinishDisplayCutscene, new FinishDisplayCutsceneReq { CfgId = film, MissionUnique = run.Unique });
        // The order of the cases matters. A Thing with an item is taken, one without the flag of
        // interactable furniture is opened, and what is left of the Things is used as a seat.
        // Without a mark nothing is sent.
        switch (next?.On)
        {
            case Thing { Item: > 0 } item:
                player.Tell(SceneCmd.StartAbility, new StartAbilityReq { CommandId = Take, Target = new() { Entity = item.Entity } });
                break;
            case Thing gate when !gate.Has(Veyra.Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_INTERACTABLE_FURNITURE):
                player.Tell(SceneCmd.StartAbility, new StartAbilityReq { CommandId = Open, Target = new() { Entity = gate.Entity } });
                break;
            case Thing seat:
                player.Tell(SceneCmd.OccupyFurnitureInteractPoint, new OccupyFurnitureInteractPointReq { EntityId = seat.Entity });
                break;
            case Npc person:
                player.Tell(SceneCmd.StartInteractToNpc, new StartInteractToNpcReq { InteractedEntity = person.Entity });
                break;
            // The index in the run is also the seat, so the first player drives and the others sit
            // beside or behind him.
            case Veyra.Server.World.Vehicle car:
                player.Tell(SceneCmd.OnVehicle,
                    new OnVehicleReq { VehicleEntity = car.Entity, TargerSeatIndex = run.Players.FindIndex(one => one.Role == role) });
                break;
        }
    }

    /// <summary>
    /// Says in the message of a failed test how far each stage is and where the players are, such
    /// as "stage 2 (Delivery 1/3)". For a player who is offline the place stays empty.
    /// </summary>
    static string Describe(GameServer server, MissionRun run)
    {
        lock (server.Universe.Door)
            return $"The mission is stuck at stage {string.Join(" and ", run.Stages.Select(Goals))}; "
                + string.Join(", ", run.Players.Select(static player => $"{player.Name} at {player.Citizen?.Role.Place}"));

        static string Goals(RunStage stage) => $"{stage.What.missionID} ("
            + string.Join(", ", stage.Goals.Select(static goal => $"{goal.GetType().Name} {goal.Count}/{goal.Most}")) + ")";
    }

    /// <summary>
    /// Reads the account book and not the citizen, so it also works for a player who is offline.
    /// The role must have an entry there.
    /// </summary>
    static long Money(GameServer server, ulong role) => server.Features.Get<Ledger>().Find(role)!.Cash;

    /// <summary>Teleports a player to a place.</summary>
    static void Put(GameServer server, Player player, Vector3 place) =>
        Teleport(player, server.Universe.Citizens.Single(citizen => citizen.Role.AccountId == player.Account), place);

    /// <summary>
    /// Moves the player on the server first and then lets the client report the same place, so that
    /// its next report doesn't contradict the new position.
    /// </summary>
    static void Teleport(Player player, Citizen citizen, Vector3 place)
    {
        citizen.Scene.Teleport(citizen, place);
        player.Walk(place);
    }
}
