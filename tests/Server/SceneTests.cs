/*
 * Checks which scene a player is in after the server moves her, after a restart and after broken
 * entries. The tests move players through the server's own objects and then compare what the
 * clients hear. The first test runs several servers one after another on the same data folder, so
 * each block must end its server before the next one reads what was stored. The second measures
 * memory to find entries that leave something behind.
 */
using Microsoft.Data.Sqlite;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

public sealed class SceneTests : IDisposable
{
    const int City = 1, Room = 2;

    /// <summary>The room isn't a player's home, because no home has the number 99.</summary>
    static readonly SceneKey city = new(City), room = new(Room, Owner: 7, Which: 99);

    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Players_are_in_the_scene_that_the_server_sent_them_to()
    {
        // Both are set in the first block and needed by the later ones: the role to enter with,
        // and the place in the city to which she must return.
        ulong role;
        float z;
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            using var bo = await Player.Login(server, "bo");
            role = await ada.Create("Ada");
            var street = await ada.EnterCity(role);
            await bo.EnterCity(await bo.Create("Bo"));
            await bo.Wait(frame => frame.Players.Any(player => player.EntityId == street.EntityId));
            var corner = street.SelfInfo!.Transform!.Position!;
            z = corner.Z + 20;
            ada.Walk(new Vector3(corner.X, corner.Y, z));
            // Bo must have seen the walk before Ada is sent away, or the server might not know her
            // new place yet.
            await bo.Wait(frame => frame.Players.Any(player => player.MoveInfo?.MoveList[0].Transform!.Position!.Z > corner.Z + 19));

            // A client that is still loading a scene isn't sent to the next one yet.
            Send(server, ada, room);
            var there = await ada.HearWhereTo();
            Assert.Equal((Room, SceneTypeEnumProto.Possession), (there.SceneCfgId, there.SceneType!.SceneType));
            await bo.Wait(frame => frame.RemoveEntity.Contains(street.EntityId));
            // She has already left the city, so this must not change the place remembered there:
            // she comes back at 20 metres from the corner, not 21.
            ada.Walk(new Vector3(corner.X, corner.Y, corner.Z + 21));
            // This waits on the server until the client reports that the room is loaded.
            Send(server, ada, city);
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            var back = await ada.HearWhereTo();
            Assert.Equal((City, z), (back.SceneCfgId, back.SelfInfo!.Transform!.Position!.Z));
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
            await bo.Wait(frame => frame.Players.Any(player => player.EntityId == back.EntityId));

            // The server stops before the client reports this scene as loaded, and the room must
            // be remembered all the same.
            Send(server, ada, room);
            await ada.HearWhereTo();
        }

        // The server remembers the scene after a restart and after the player has been away.
        await using (var server = await GameServer.Start(options))
        {
            using (var ada = await Player.Login(server, "ada"))
            {
                Assert.Equal(Room, (await ada.EnterCity(role)).SceneCfgId);
                // Compares the whole key, so a room of the same kind with another owner or number
                // would fail.
                Assert.Equal(room, server.Online[ada.Account].Citizen!.Scene.Key);
            }
            using (var bo = await Player.Login(server, "bo"))
                await bo.EnterCity(0);
            using (var ada = await Player.Login(server, "ada"))
            {
                Assert.Equal(Room, (await ada.EnterCity(role)).SceneCfgId);
                // A client that can't load the scene can leave it.
                ada.Tell(LogicCmd.LeaveNowScene, new LeaveNowSceneReq());
                Assert.Equal(City, (await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq())).SceneCfgId);
            }
        }
        // Without pooling, closing the connection also releases the file, which the next server
        // opens and Dispose deletes.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(options.DataFolder, "accounts.db")};Pooling=False"))
        {
            file.Open();
            // No part of the server creates scenes of this kind any more.
            new SqliteCommand("UPDATE roles SET scene = 99", file).ExecuteNonQuery();
        }
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            var street = await ada.EnterCity(role);
            // An unknown scene must lead back to the city, at the place she had there.
            Assert.Equal((City, z), (street.SceneCfgId, street.SelfInfo!.Transform!.Position!.Z));
        }
    }

    /// <summary>The connection ends a thousand times while the player enters the city.</summary>
    [Fact]
    public async Task Entries_that_break_off_leave_nothing_behind()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        // Marks the player as gone on the server while her connection stays open, so that each
        // following request reaches the server but fails on entry. The flag is set under the lock
        // of the universe's door.
        lock (server.Universe.Door)
            server.Online[ada.Account].HasEnded = true;
        // A first round gets one-time allocations out of the way, so that they don't count in the
        // measurement.
        await BreakOff(100);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        await BreakOff(1000);
        // Allows 3,145,728 bytes for 1000 entries, about 3 KB each, so anything larger kept per
        // entry fails the test. A drop in memory is fine.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 3L << 20);

        async Task BreakOff(int times)
        {
            for (; times > 0; times--)
                Assert.Equal(MessageKind.Error, (await ada.AskRaw(LogicCmd.ReturnNowScene, new ReturnNowSceneReq())).Kind);
        }
    }

    /// <summary>
    /// Moves the player from the server's side, without any request from her client. The scene must
    /// be one that the universe can open.
    /// </summary>
    static void Send(GameServer server, Player player, SceneKey scene) =>
        server.Features.Get<Scenes>().Send(player.Account, server.Universe.Open(scene)!);
}
