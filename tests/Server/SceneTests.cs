using Microsoft.Data.Sqlite;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

public sealed class SceneTests : IDisposable
{
    const int City = 1, Room = 2;

    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Everybody_is_in_the_scene_where_he_was_sent()
    {
        ulong role;
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            using var bo = await Player.Login(server, "bo");
            role = await ada.Create("Ada");
            var street = await ada.EnterCity(role);
            await bo.EnterCity(await bo.Create("Bo"));
            await bo.Wait(frame => frame.Players.Any(player => player.EntityId == street.EntityId));
            var corner = street.SelfInfo!.Transform!.Position!;
            ada.Walk(new Vector3(corner.X, corner.Y, corner.Z + 30));
            await bo.Wait(frame => frame.Players.Any(player => player.MoveInfo?.MoveList[0].Transform!.Position!.Z > corner.Z + 29));

            // Who still loads a scene isn't torn away from it.
            Send(server, ada, Room);
            var room = await ada.HearWhereTo();
            Assert.Equal((Room, SceneTypeEnumProto.Possession), (room.SceneCfgId, room.SceneType!.SceneType));
            await bo.Wait(frame => frame.RemoveEntity.Contains(street.EntityId));
            ada.Walk(new Vector3(corner.X, corner.Y, corner.Z + 31));
            Send(server, ada, City);
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            var back = await ada.HearWhereTo();
            Assert.Equal((City, corner.Z + 30), (back.SceneCfgId, back.SelfInfo!.Transform!.Position!.Z));
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            await bo.Wait(frame => frame.Players.Any(player => player.EntityId == back.EntityId));

            Send(server, ada, Room);
            await ada.HearWhereTo();
        }

        // The server remembers it, and sends her on while she is away.
        await using (var server = await GameServer.Start(options))
        {
            using (var ada = await Player.Login(server, "ada"))
                Assert.Equal(Room, (await ada.EnterCity(role)).SceneCfgId);
            using (var bo = await Player.Login(server, "bo"))
                await bo.EnterCity(0);
            using (var ada = await Player.Login(server, "ada"))
            {
                Assert.Equal(Room, (await ada.EnterCity(role)).SceneCfgId);
                // What she can't load, she gives up.
                ada.Tell(LogicCmd.LeaveNowScene, new LeaveNowSceneReq());
                Assert.Equal(City, (await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq())).SceneCfgId);
            }
        }
        using (var file = new SqliteConnection($"Data Source={Path.Combine(options.DataFolder, "accounts.db")};Pooling=False"))
        {
            file.Open();
            new SqliteCommand("UPDATE roles SET scene = 99", file).ExecuteNonQuery();
        }
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            Assert.Equal(City, (await ada.EnterCity(role)).SceneCfgId);
        }
    }

    static void Send(GameServer server, Player player, int scene) => server.Features.Get<Scenes>().Send(player.Account, server.Universe.Open(new(scene))!);
}
