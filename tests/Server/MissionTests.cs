using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// Missions of the city, played to their end by players without a game.
public sealed class MissionTests : IDisposable
{
    const int Juice = 1;

    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public MissionTests() => options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task From_the_ring_to_the_reward()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        await ada.EnterCity(role);
        var mission = server.Tables.Missions.All[Juice];

        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = Juice })).Kind);
        Put(server, ada, mission.main.activatePos);
        await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = Juice });
        Assert.Equal("#Juice", (await ada.Next(SceneCmd.MissionDisplayNtf)).StartInfo?.MainTitle);
        Assert.Equal("#Juice_Take", (await ada.Next(SceneCmd.MissionDisplayNtf)).GoalTip?.Text);

        foreach (var drink in Run(server, role).Units("Lemonade").ToArray())
        {
            Put(server, ada, drink.Place);
            ada.Tell(SceneCmd.StartAbility, new StartAbilityReq { CommandId = 6010007, Target = new() { Entity = drink.Entity } });
        }
        Assert.Equal("#Juice_Bring", (await ada.Next(SceneCmd.MissionDisplayNtf)).GoalTip?.Text);
        var before = Money(server, role);
        Put(server, ada, mission.areas[0].position);
        Assert.Equal("#MISSION_COMPLETE", (await ada.Next(SceneCmd.MissionDisplayNtf)).EndInfo?.MainTitle);
        await ada.Next(SceneCmd.GameSettleNtf);
        Assert.Equal(before + mission.reward.money, Money(server, role));
        Assert.Null(server.Features.Get<Runs>().Of(role));
    }

    static MissionRun Run(GameServer server, ulong role) => server.Features.Get<Runs>().Of(role)!;

    static long Money(GameServer server, ulong role) =>
        server.Features.Get<Belongings>().Find(role)!.WalletInfo!.MoneyList[0].Quantity;

    /// Without the way there.
    static void Put(GameServer server, Player player, Vector3 place)
    {
        lock (server.Universe.Door)
        {
            var citizen = server.Universe.Citizens.Single(citizen => citizen.Role.AccountId == player.Account);
            citizen.Scene.Teleport(citizen, place);
        }
        player.Walk(place);
    }
}
