using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// The missions of the city, played to their end by players without a game. They go where a mark shows them, and do there what one does.
public sealed class MissionTests : IDisposable
{
    const int Take = 6010007;

    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public MissionTests() => options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Theory]
    [InlineData("Juice", 1)]
    [InlineData("LikeNew", 1)]
    [InlineData("BlueLight", 1)]
    [InlineData("WrongBag", 1)]
    [InlineData("LowTide", 1)]
    [InlineData("FourHands", 2)]
    [InlineData("AllOfIt", 1)]
    public async Task Each_is_played_from_its_ring_or_call_to_its_reward(string name, int count)
    {
        await using var server = await GameServer.Start(options);
        var players = new List<(Player Player, ulong Role)>();
        foreach (var who in new[] { "ada", "bo" }.Take(count))
        {
            var player = await Player.Login(server, who);
            var role = await player.Create(who);
            await player.EnterCity(role);
            players.Add((player, role));
        }
        var (ada, first) = players[0];
        if (count > 1)
            await Befriend(players[0].Player, players[1].Player);
        var mission = server.Tables.Missions.All.Values.Single(mission => mission.main.missionProperties.missionName == "#" + name);
        var before = players.Select(player => Money(server, player.Role)).ToArray();
        if (mission.HasRing)
        {
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number })).Kind);
            foreach (var (player, _) in players)
                Put(server, player, mission.main.activatePos);
            await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        }
        else
            Call(server, first, mission.Number);
        var run = server.Features.Get<Runs>().Of(first)!;
        var patience = DateTime.UtcNow.AddSeconds(40);
        while (run.Result == null)
        {
            Assert.True(DateTime.UtcNow < patience, Describe(server, run));
            foreach (var (player, role) in players)
                Act(server, run, player, role);
            await Task.Delay(120);
        }
        Assert.Equal((RunResult.Won, ""), (run.Result, run.Reason));
        for (var i = 0; i < players.Count; i++)
        {
            await players[i].Player.Next(SceneCmd.GameSettleNtf);
            Assert.InRange(Money(server, players[i].Role), before[i] + mission.reward.money * 9 / 10, long.MaxValue);
            Assert.Null(server.Features.Get<Runs>().Of(players[i].Role));
            players[i].Player.Dispose();
        }
    }

    [Fact]
    public async Task Pizza_is_brought_to_each_door_once_and_pays()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var (quest, pizza) = (server.Tables.WorldQuest[1], server.Tables.DeliveryPizza[1]);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = 1 })).Kind);
        Put(server, ada, quest.acceptPosition);
        await ada.Ask(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = 1 });
        var doors = (await Told()).QuestInfo!.Pizza!.PizzaPositionList.Select(static door => door.CfgId).ToArray();
        Assert.Equal(pizza.randomNum, doors.Length);
        var before = Money(server, role);
        foreach (var door in doors)
        {
            var there = new DeliverPizzaReq { PositionId = door };
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DeliverPizza, there)).Kind);
            Put(server, ada, server.Tables.DeliverPizzaPosition[door].position);
            await ada.Ask(SceneCmd.DeliverPizza, there);
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.DeliverPizza, there)).Kind);
        }
        Assert.Equal(before + pizza.money * doors.Length + pizza.moneyExtra, Money(server, role));
        Assert.Equal((ulong)pizza.exp, server.Features.Get<Levels>().Find(role).RoleExp);

        async Task<WorldQuestProto> Told()
        {
            while (true)
                if ((await ada.Next(SceneCmd.UpdateUserData)).WorldQuestInfo?.QuestInfo is { } told)
                    return told;
        }
    }

    /// He has been free for long enough, and has done what comes before.
    static void Call(GameServer server, ulong role, int mission)
    {
        lock (server.Universe.Door)
            server.Features.Get<Missions>().Begin(mission, server.Universe.Citizens.Single(citizen => citizen.Role.Id == role));
    }

    static async Task Befriend(Player ada, Player bo)
    {
        ada.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = bo.Account });
        await bo.Next(LogicCmd.UpdateUserLogicData);
        await bo.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Account });
    }

    /// What somebody would do who sees his marks, has listened, and is in no hurry.
    static void Act(GameServer server, MissionRun run, Player player, ulong role)
    {
        Mark? next = null;
        Citizen citizen;
        lock (server.Universe.Door)
        {
            citizen = server.Universe.Citizens.Single(one => one.Role.Id == role);
            var own = run.Stages.Where(stage => stage.Players.Any(other => other.Role == role)).ToArray();
            next = own.SelectMany(static stage => stage.Marks).Skip(run.Players.FindIndex(one => one.Role == role) is 1 && own.Length == 1
                && own[0].Marks.Count() > 1 ? 1 : 0).Cast<Mark?>().FirstOrDefault();
            if (next == null || next.Value.IsOnMap)
            {
            }
            else if (run.Units("Uma").FirstOrDefault() is Npc uma)
            {
                // Who follows stays behind her; she walks by herself, here she is already there.
                uma.PutAt(next.Value.Place);
                Teleport(player, citizen, next.Value.Place + new Vector3(9, 0, 0));
                next = null;
            }
            if (next is { } mark)
            {
                if (citizen.Seat is { } seat && mark.On != seat.Vehicle)
                {
                    seat.Vehicle.Move(mark.Place, seat.Vehicle.Turn, default, server.Universe.Now);
                    citizen.Stand(mark.Place, default);
                }
                else if (citizen.Seat == null && Vector3.Distance(citizen.Role.Place, mark.Place) > 0.9f)
                    Teleport(player, citizen, mark.Place + new Vector3(0.3f, 0, 0));
            }
        }
        player.Tell(SceneCmd.MissionDisplayFinish, new MissionDisplayFinishReq { MissionUnique = run.Unique });
        switch (next?.On)
        {
            case Thing { Item: > 0 } item:
                player.Tell(SceneCmd.StartAbility, new StartAbilityReq { CommandId = Take, Target = new() { Entity = item.Entity } });
                break;
            case Thing seat:
                player.Tell(SceneCmd.OccupyFurnitureInteractPoint, new OccupyFurnitureInteractPointReq { EntityId = seat.Entity });
                break;
            case Npc person:
                player.Tell(SceneCmd.StartInteractToNpc, new StartInteractToNpcReq { InteractedEntity = person.Entity });
                break;
            case Veyra.Server.World.Vehicle car:
                player.Tell(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.Entity });
                break;
        }
    }

    static string Describe(GameServer server, MissionRun run)
    {
        lock (server.Universe.Door)
            return $"It stands still at stage {string.Join(" and ", run.Stages.Select(static stage => $"{stage.What.missionID} ({string.Join(", ", stage.Goals.Select(static goal => $"{goal.GetType().Name} {goal.Count}/{goal.Most}"))})"))}; "
                + string.Join(", ", run.Players.Select(static player => $"{player.Name} at {player.Citizen?.Role.Place}"));
    }

    static long Money(GameServer server, ulong role) => server.Features.Get<Belongings>().Find(role)!.WalletInfo!.MoneyList[0].Quantity;

    /// Without the way there.
    static void Put(GameServer server, Player player, Vector3 place)
    {
        lock (server.Universe.Door)
            Teleport(player, server.Universe.Citizens.Single(citizen => citizen.Role.AccountId == player.Account), place);
    }

    static void Teleport(Player player, Citizen citizen, Vector3 place)
    {
        citizen.Scene.Teleport(citizen, place);
        player.Walk(place);
    }
}
