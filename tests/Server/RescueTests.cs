/*
 * Lets one player fall below the city and checks through a second player's frames where the server
 * places her. Ada walks and asks for the teleport, while Bo must already be in the city to see her
 * movements. SeenAt waits for a height and fails the test if the movement that the server must
 * ignore ever shows up in a frame it looks at.
 */
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

public sealed class RescueTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task A_player_who_falls_out_of_the_world_is_put_back()
    {
        // Without tables, the server knows no hospital.
        await using var server = await GameServer.Start(options with { PackageFolder = options.DataFolder });
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        await bo.EnterCity(await bo.Create("Bo"));
        var start = scene.SelfInfo!.Transform!.Position!;
        ada.Walk(new Vector3(start.X, start.Y - 14, start.Z));
        await SeenAt(start.Y - 14);

        var there = (await ada.Ask(SceneCmd.TeleportToNearestRebornPoint,
            new TeleportToNearestRebornPointReq())).PlayerInfo!.Transform!.Position!;
        // The game reports this movement before it knows of its new place, so the server must ignore it.
        ada.Walk(new Vector3(start.X, start.Y - 30, start.Z));
        await SeenAt(there.Y);
        ada.Walk(new Vector3(there.X, there.Y + 1, there.Z));
        await SeenAt(there.Y + 1);

        Task SeenAt(float height) => bo.Wait(frame =>
        {
            // This is null in frames without a movement of Ada's. Null passes the assertion and
            // equals no height, so the wait goes on.
            var move = frame.Players.Find(player => player.EntityId == scene.EntityId)?.MoveInfo?.MoveList[0].Transform!.Position!;
            Assert.NotEqual(start.Y - 30, move?.Y);
            return move?.Y == height;
        });
    }
}
