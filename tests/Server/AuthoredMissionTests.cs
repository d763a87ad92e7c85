/*
 * Runs missions written as JSON through a real server and checks what one client hears of them.
 * Each test writes its mission to the data folder, has a MissionBook read it and puts the result
 * into the running server's tables before the player accepts it. From then on the test only moves
 * the player or the run's time, and reads the messages that follow. The helpers throw away
 * messages that don't fit, so the waits must stand in the order in which the server sends.
 * Whatever touches the world directly holds the lock Universe.Door.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Missions of designers with goals, levels, outcomes and a phone call that follows them.</summary>
public sealed class AuthoredMissionTests : IDisposable
{
    /// <summary>
    /// Number equals the missionID in both texts. The other two are rows of the phone book, both
    /// triggered by the end of mission 99 and different only in their condition.
    /// </summary>
    const int Number = 99, Calls = 990, NeverCalls = 991;

    /// <summary>
    /// The stages are passed by walking north: stage 1 ends in Far at z -200, stage 2 in Farther at
    /// z -190. No nextStages names stage 3, so the mission has to end after stage 2 although
    /// another one is listed. Lamp belongs to the mission itself, Stall and Seller to Level7, which
    /// stage 1 starts.
    /// </summary>
    const string Written = """
        [{ "main": { "Guid": "Mission99", "missionID": 99, "activatePos": [-172, 0.15, -229],
                     "missionProperties": { "missionName": "#Test" } },
           "areas": [{ "unitguid": "Far", "position": [-172, 0.15, -200], "Volume": [6, 6, 6] },
                     { "unitguid": "Farther", "position": [-172, 0.15, -190], "Volume": [6, 6, 6] }],
           "units": [{ "unitguid": "Lamp", "thing": "Buoy", "position": [-170, 0.15, -229] }],
           "levels": [{ "Guid": "Level7", "units": [
             { "$type": "MissionUnit", "unitguid": "Stall", "thing": "Buoy", "position": [-170, 0.15, -200] },
             { "$type": "MissionUnit", "unitguid": "Seller", "person": "Kira", "position": [-168, 0.15, -200] }] }],
           "stages": [
             { "missionID": 1, "Guid": "Mission99/Stage1", "nextStages": [{ "nextStageID": 2 }],
               "completionConditions": [{ "$type": "AnyTeamMemberEnterAreaCondition", "AreaGUID": "Far" }],
               "presentationContents": [
                 { "$type": "DynamicGoalHint", "text": "Money", "variableName": "money", "displayType": "Number", "totalValue": 5 },
                 { "$type": "DynamicGoalHint", "text": "Rounds", "variableName": "score", "displayType": "RoundPoint", "totalValue": 3,
                   "clearWhenNextTarget": true },
                 { "$type": "DynamicGoalHint", "text": "Time", "variableName": "time", "displayType": "Timer" },
                 { "$type": "StartLevel", "levelGUID": "Level7" }] },
             { "missionID": 2, "Guid": "Mission99/Stage2",
               "completionConditions": [{ "$type": "AnyTeamMemberEnterAreaCondition", "AreaGUID": "Farther" }],
               "presentationContents": [{ "$type": "TargetHint", "text": "Go on" },
                 { "$type": "VictoryDefeatOutcome", "result": "Victory", "text": "Well done" }] },
             { "missionID": 3, "Guid": "Mission99/Stage3" }] }]
        """;

    /// <summary>A mission that begins with its second stage, has a time limit and goes on at a check point.</summary>
    const string Limited = """
        [{ "main": { "Guid": "Mission99", "missionID": 99, "activatePos": [-172, 0.15, -229], "levelGUID": "Whole", "rewardGroupId": 4,
                     "nextStages": [{ "nextStageID": 2 }],
                     "missionProperties": { "missionName": "#Test", "matchTimeLimit": 60000, "missionEndCutscenes": [12] } },
           "areas": [{ "unitguid": "Door", "clusterName": "Doors", "position": [-172, 0.15, -200], "Volume": [6, 6, 6] },
                     { "unitguid": "Gate", "clusterName": "Doors", "position": [-172, 0.15, -210], "Volume": [6, 6, 6] },
                     { "unitguid": "Far", "position": [-172, 0.15, -180], "Volume": [6, 6, 6] }],
           "levels": [{ "Guid": "Whole", "units": [
             { "$type": "MissionUnit", "unitguid": "Lamp", "thing": "Buoy", "position": [-170, 0.15, -200] }] }],
           "stages": [
             { "missionID": 1, "Guid": "Mission99/Stage1", "completionConditions": [{ "$type": "EnterVehicleCondition" }] },
             { "missionID": 2, "Guid": "Mission99/Stage2", "nextStages": [{ "nextStageID": 3 }],
               "completionConditions": [{ "$type": "DeliverGoods", "TotalCount": 1, "RewardNumber": 1000, "BonusRewardRandomNumber": "700",
                 "DeliverTitle": "Round", "ProgressName": "Doors", "TotalRewardName": "Sum", "SuccessMessage": "Thanks",
                 "AreaConfigs": [{ "$type": "DeliverGoodsAreaConfig", "AreaGroupGUID": "Doors", "RandomCount": 2 }] }] },
             { "missionID": 3, "Guid": "Mission99/Stage3", "hasCheckPoint": true,
               "checkPoints": [{ "passNextLevelVariables": ["money"] }],
               "completionConditions": [
                 { "$type": "AnyTeamMemberEnterAreaCondition", "AreaGUID": "Far", "MinimapShowTarget": false }] }] }]
        """;

    /// <summary>
    /// xUnit makes a new instance for each test case, so each one has its own folder. Port 0 lets
    /// the system choose a free port.
    /// </summary>
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    /// <summary>
    /// Runs after the test method, whose await using has stopped the server by then, so the folder
    /// is deleted only after the server is done with it.
    /// </summary>
    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// Takes the player from the start through both areas, z -229, -200 and -190, and checks after
    /// each step what her client was told and which units are left.
    /// </summary>
    [Fact]
    public async Task Goals_levels_and_outcomes_reach_the_player_and_a_phone_call_follows()
    {
        await using var server = await GameServer.Start(options);
        var file = Path.Combine(options.DataFolder, "missions.json");
        File.WriteAllText(file, Written);
        var book = new MissionBook(file);
        Assert.True(book.Look());
        // Must happen before the mission is accepted, as the request names it only by this number.
        server.Tables.Missions.All[Number] = book.All[Number];
        // The second call depends on a mission that nobody has completed.
        foreach (var (id, done) in new[] { (Calls, Number), (NeverCalls, 98) })
            server.Tables.PhoneBookDialog[id] = new PhoneBookDialog
            {
                id = id, dec = "", person = 12, triggerEvent = ConfigEnum.PhoneBookTriggerEvent.CompleteMission, eventParam = [Number],
                condition = ConfigEnum.PhoneBookTriggerCondition.CompletedMisson, conditionParam = [done],
            };
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        // Puts her at the mission's activatePos, from where she accepts it.
        Go(-229);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = Number });

        // The displayType decides the list in which a hint arrives: Number in CountList,
        // RoundPoint in RoundList, Timer in TimerList. The totalValue becomes the maximum, so
        // Money starts at 0 of 5.
        var goals = await NextGoals();
        var count = Assert.Single(goals.CountList);
        Assert.Equal(("Money", 0, 5), (count.Text, count.CurCount, count.MaxCount));
        var round = Assert.Single(goals.RoundList);
        Assert.Equal(("Rounds", 0, 3, false), (round.Text, round.FinishCount, round.TotalCount, round.IsDisappear));
        Assert.Equal("Time", Assert.Single(goals.TimerList).Title);
        Assert.Equal("Level7", (await ada.Next(SceneCmd.LevelTriggerInfoNtf)).TriggerGroupGuid);
        // The units of the level exist only during the first stage.
        SceneEntity[] placed;
        // The units are fetched now and kept, so that the same three objects can be asked again
        // after the stage has changed.
        lock (server.Universe.Door)
            placed = [.. new[] { "Lamp", "Stall", "Seller" }.SelectMany(server.Features.Get<Runs>().All.Single().Units)];
        Assert.Equal([false, false, false], placed.Select(static unit => unit.IsGone));
        Go(-200);
        MissionDisplayNtf told;
        // "Go on" is the hint of stage 2, so its arrival shows that stage 1 is over and the units
        // can be checked.
        do
            told = await ada.Next(SceneCmd.MissionDisplayNtf);
        while (told.GoalTip?.Text != "Go on");
        // Lamp stays because it isn't part of Level7. The other two went with the stage that had
        // started the level.
        Assert.Equal([false, true, true], placed.Select(static unit => unit.IsGone));

        Go(-190);
        do
            told = await ada.Next(SceneCmd.MissionDisplayNtf);
        while (told.EndInfo == null);
        Assert.Equal(("#MISSION_COMPLETE", "Well done"), (told.EndInfo.MainTitle, told.EndInfo.SubTitle));
        // Row 990 asks for mission 99, which she has just completed, and row 991 for 98. The first
        // call to arrive must therefore be 990.
        Assert.Equal(Calls, (await ada.Next(SceneCmd.NpcPhoneCall)).CallId);

        // Changes only z, since all areas lie on the same line. Single holds as long as Ada is the
        // only player in the world.
        void Go(float north)
        {
            lock (server.Universe.Door)
                server.Universe.Citizens.Single().Scene.Teleport(server.Universe.Citizens.Single(), new(-172, 0.15f, north));
        }

        async Task<MissionDisplayGoal> NextGoals()
        {
            while (true)
                if ((await ada.Next(SceneCmd.MissionDisplayNtf)).GoalInfo is { } told)
                    return told;
        }
    }

    /// <summary>After a failure, a courier is paid at once for what he has delivered. Others are paid when they have won.</summary>
    [Theory]
    [InlineData("Robbery", 0)]
    [InlineData("DeliveryPizza", 1700)]
    public async Task A_mission_out_of_time_goes_on_at_its_check_point(string type, int paid)
    {
        await using var server = await GameServer.Start(options);
        // Adds the type of the mission in front of the time limit, so that both cases share one
        // text and differ only in when the money is paid.
        File.WriteAllText(Path.Combine(options.DataFolder, "missions.json"),
            Limited.Replace("\"matchTimeLimit\"", $"\"missionType\": \"{type}\", \"matchTimeLimit\""));
        var book = new MissionBook(Path.Combine(options.DataFolder, "missions.json"));
        Assert.True(book.Look());
        server.Tables.Missions.All[Number] = book.All[Number];
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        var citizen = server.Universe.Citizens.Single();
        var runs = server.Features.Get<Runs>();
        var before = Money();
        Go(book.All[Number].main.activatePos);
        // The main part names stage 2 as the first, so stage 1 with its vehicle is skipped.
        var run = await Begin(stage: 2);
        Assert.False(Assert.Single(run.Units("Lamp")).IsGone);

        // The group Doors holds two areas, at z -200 and -210. The test can't know which one was
        // chosen, so it takes the only place marked for the player.
        var door = run.Stages[0].MarksOf(run.Players[0]).Single().Place;
        lock (server.Universe.Door)
            run.Tick(20);
        Go(door);
        Assert.Equal("Thanks", (await Next(static told => told.SubInfo != null)).SubInfo!.Text);
        var settled = await ada.Next(SceneCmd.DeliverGoodsSettleNtf);
        // The total is RewardNumber plus bonus, 1000 + 700 = 1700. The bonus is certain because
        // its text holds a single number.
        Assert.Equal(("Round", "Doors", 1, 1, 700, 1700), (settled.DeliverTitle, settled.DeliverText, settled.DeliverCount,
            settled.DeliverTotal, settled.BonusReward, settled.TotalReward));
        // The last place is only marked in the street.
        PlayerTagProto marks;
        // Far lies at z -180 and the doors at -200 and -210, so the limit of -181 skips messages
        // that still mark a door. Messages without marks count as an empty list.
        do
            marks = (await ada.Next(SceneCmd.UpdateUserData)).TagData ?? new();
        while (marks.TagInfoList is not [{ Pos.Z: > -181 }, ..]);
        Assert.Equal([(MapType.World, false)], marks.TagInfoList.Select(static mark => (mark.MapType, mark.IsNavigate)));

        // The tick of 20 before the delivery left the mission running. With these 60 more, the
        // matchTimeLimit of 60000 is exceeded.
        lock (server.Universe.Door)
            run.Tick(60);
        Assert.Equal("#Mission_TooLate", (await Next(static told => told.EndInfo != null)).EndInfo!.SubTitle);
        // The courier has his 1700 already, the robber nothing yet.
        Assert.Equal(paid, Money() - before);
        // Moves her 52 away from the start to the east, so that standing at the door afterwards
        // can only come from the check point.
        Go(new(-120, 0.15f, -229));
        run = await Begin(stage: 3);
        Assert.InRange(Vector3.Distance(citizen.Role.Place, door), 0, 3);
        // The check point passes the variable money on. The robber starts again with 1700, the
        // courier with 0, as he was paid for it before.
        Assert.Equal(1700 - paid, run.Players[0].Money);
        Go(new(-172, 0.15f, -180));
        // The cutscene is awaited before the outcome. In the other order, this wait would throw
        // the outcome away and the next one would find none.
        Assert.Equal(12, (await Next(static told => told.CutsceneInfo != null)).CutsceneInfo!.CfgId);
        Assert.Equal("#MISSION_COMPLETE", (await Next(static told => told.EndInfo != null)).EndInfo!.MainTitle);
        // The rewardGroupId 4 of the mission leads to a row of DropBox, and its item must be among
        // her goods. Single demands that just one row has this group.
        Assert.Contains($"thing {server.Tables.DropBox.Values.Single(static row => row.dropGroup == 4).itemId}",
            server.CountGoods(citizen.Role.Id).Keys);

        // Both cases end with the same sum, 0 + 1700 or 1700 + 0, so the second attempt pays
        // nothing twice.
        Assert.Equal(1700, Money() - before);

        long Money() => server.Features.Get<Ledger>().Find(citizen.Role.Id)!.Cash;

        void Go(Vector3 place)
        {
            lock (server.Universe.Door)
                citizen.Scene.Teleport(citizen, place);
        }

        // Accepts the mission and takes the last run as the one just begun. It must have exactly
        // one open stage, the expected one.
        async Task<MissionRun> Begin(int stage)
        {
            await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = Number });
            var begun = runs.All.Last();
            Assert.Equal(stage, Assert.Single(begun.Stages).What.missionID);
            return begun;
        }

        // Reads on until a message fits and drops the others, so a later call can't find them any
        // more.
        async Task<MissionDisplayNtf> Next(Predicate<MissionDisplayNtf> isRight)
        {
            while (true)
                if (await ada.Next(SceneCmd.MissionDisplayNtf) is var told && isRight(told))
                    return told;
        }
    }
}
