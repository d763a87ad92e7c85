/*
 * Runs a real server on a temporary data folder and checks two things about followed players: the
 * follow list outlasts a restart, and one player's broken records don't hinder the others. The
 * tests act through logged-in players whose requests mostly pass through Follow, and the second
 * also reaches into the server's database and roles. Both servers of the first test open the same
 * folder, so the first must be disposed before the second starts.
 */
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.Accounts;

namespace ServerTests;

public sealed class FollowTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port. The folder belongs to one test instance and is
    /// deleted by Dispose.
    /// </summary>
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task A_followed_player_stays_followed_until_unfollowed()
    {
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            using var bo = await Player.Login(server, "bo");
            await ada.Create("Ada");
            await bo.Create("Bo");
            Assert.True((await Follow(ada, LogicCmd.AddFollow, bo.Account)).IsFollow);
            var follows = await ada.Ask(LogicCmd.GetFollowList, new NullReq());
            Assert.Equal(PlayerLocationState.Other, Assert.Single(follows.FollowList).PlayerLocationState);
            Assert.Equal(["Ada"], (await bo.Next(SceneCmd.Tip)).ParamList);
            await Follow(ada, LogicCmd.DelFollow, bo.Account);
            await Follow(ada, LogicCmd.AddFollow, bo.Account);
            // The ping is awaited before the tips are counted, so that a second tip has had time
            // to come. Bo was followed twice, yet the count must be 1.
            await bo.Ping();
            Assert.Equal(1, bo.Count(SceneCmd.Tip));
            // Neither oneself nor an account that nobody has can be followed.
            foreach (var nobody in new[] { ada.Account, 4711ul })
                Assert.False((await Follow(ada, LogicCmd.AddFollow, nobody)).IsFollow);
        }
        // The block above has ended, so this server can know of Bo only from the folder. He hasn't
        // logged in here and is listed as Offline.
        await using var later = await GameServer.Start(options);
        using var again = await Player.Login(later, "ada");
        var followed = Assert.Single((await again.Ask(LogicCmd.GetFollowList, new NullReq())).FollowList);
        Assert.Equal(("Bo", PlayerLocationState.Offline), (followed.UserBase!.RoleName, followed.PlayerLocationState));
        Assert.False((await Follow(again, LogicCmd.DelFollow, followed.UserBase.AccountId)).IsFollow);
        Assert.Empty((await again.Ask(LogicCmd.GetFollowList, new NullReq())).FollowList);
    }

    /// <summary>Damaged records of one player, and long searches, must not disturb the others.</summary>
    [Fact]
    public async Task Damaged_records_and_searches_disturb_nobody()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        await ada.Create("Ada");
        var role = await bo.Create("Bo");
        await Follow(ada, LogicCmd.AddFollow, bo.Account);
        // Bo leaves before his records are overwritten. The using disposes him once more at the
        // end, so Dispose has to bear two calls.
        bo.Dispose();
        // A single byte replaces each record. "seen" is keyed by account, the other two by role.
        foreach (var (shelf, owner) in new[] { ("seen", bo.Account), ("levels", role), ("belongings", role) })
            server.Database.SavedThings.Put((shelf, owner), new SavedThing([1], SavedThing.Record));
        Assert.Equal("Bo", Assert.Single((await ada.Ask(LogicCmd.GetFollowList, new NullReq())).FollowList).UserBase!.RoleName);
        Assert.Equal("Bo", (await ada.Ask(LogicCmd.GetUser, new UserReq { RoleId = role })).User!.Name);
        Assert.Equal("Bo", Assert.Single(server.Roles.Search("b", 9)).Name);
        // A purchase holds this lock.
        Assert.True(server.Database.BetweenReadings(() => Task.Run(() => server.Roles.Search("nobody", 9)).Wait(TimeSpan.FromSeconds(5))));
    }

    static Task<FollowRes> Follow(Player player, Request<FollowReq, FollowRes> command, ulong whom) =>
        player.Ask(command, new FollowReq { AccountId = whom });
}
