/*
 * Plays one evening at the club against a running server whose clock the test turns by hand. Ada
 * tips a dancer until her favour opens the private room, pays for it and answers a prompt of the
 * show, while Bo finds the room taken until she leaves. Requests go through the players'
 * connections, but money, places and favour are set and read directly in the server's state, under
 * the lock on Door. The steps build on each other, so their order matters.
 */
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Tips, favour and private shows at the club, with the real tables.</summary>
public sealed class ClubTests : IDisposable
{
    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public ClubTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
            { GamePort = 0, WebPort = 0 }.SteppedBy(clock);

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Tips_raise_a_dancers_favour_and_each_prompt_of_a_show_counts_once()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        using var bo = await Player.Login(server, "bo");
        await bo.EnterCity(await bo.Create("Bo"));
        // This is the server's own live object, so its state changes while the server is stepped.
        var stage = server.Features.Get<Things>().AllOf(server.Universe.City, "Dancer")[0];
        await server.StepUntil(() => stage.State.TimelineControllerInfo is { TimelineId: > 0 });
        // The dancer may be about to take a rest.
        if (stage.State.TimelineControllerInfo!.TimelineId != 1002)
            clock.Turn(TimeSpan.FromSeconds(9));
        await server.StepUntil(() => stage.State.TimelineControllerInfo is { TimelineId: 1002 });
        // Read only after timeline 1002 has begun, because the dancer's rules and all requests
        // below depend on this id.
        var dancer = (uint)stage.State.TimelineControllerInfo!.DancerId;
        var rules = server.Tables.Dancer[(int)dancer];

        // This must come before Earn, which also moves the players to the stage. Until then they
        // are too far away to tip.
        Assert.Equal(Refusal.TooFar, await ada.Refused(SceneCmd.HighHeelTiping, new HighHeelTipingReq { DancerId = dancer }));
        foreach (var player in new[] { ada, bo })
            Earn(player, 500_00, stage.Place + new Vector3(0, 0, 2));
        Assert.Equal(Refusal.NotOffered,
            await ada.Refused(SceneCmd.HighHeelTiping, new HighHeelTipingReq { DancerId = dancer, CostIdx = 7 }));
        // Ada stands near enough and has money, but her favour is still 0, so the room isn't
        // offered.
        Assert.Equal(Refusal.NotOffered,
            await ada.Refused(SceneCmd.HighHeelTipingEnterVipRoom, new HighHeelTipingEnterVipRoomReq { DancerId = dancer }));
        var (money, favor) = (Money(ada), 0);
        // Keeps its own account of money and favour beside the server's. The last tip may
        // overshoot: with a threshold of 100 and 30 per tip, it ends after four tips at 120.
        while (favor < rules.favorThreshold)
        {
            Assert.True((await ada.Ask(SceneCmd.HighHeelTiping, new HighHeelTipingReq { DancerId = dancer, CostIdx = 1 })).Succ);
            favor += rules.tippingFavor[1];
            money -= server.Tables.Cost[rules.tippingCost[1]].coinCount;
        }
        Assert.Equal((money, favor), (Money(ada), Favor(ada, dancer)));

        await ada.Ask(SceneCmd.HighHeelTipingEnterVipRoom, new HighHeelTipingEnterVipRoomReq { DancerId = dancer });
        Assert.Equal(money - server.Tables.Cost[rules.vipPrice].coinCount, Money(ada));
        // Bo gets favour without tipping, so that his refusal comes from the occupied room and not
        // from missing favour.
        lock (server.Universe.Door)
            server.Online[bo.Account].Citizen!.Affairs.ContactInfo!.ContactRelationInfo
                .Add(new ContactRelationProto { ContactId = (int)dancer, Favorability = 100 });
        Assert.Equal(Refusal.InUse,
            await bo.Refused(SceneCmd.HighHeelTipingEnterVipRoom, new HighHeelTipingEnterVipRoomReq { DancerId = dancer }));
        // The earliest prompt needs the shortest turn of the clock. It is refused before its time,
        // accepted once when its time has come, and refused again after that.
        var first = server.Tables.DanceQTE.Values.MinBy(static prompt => prompt.qteShowTime)!;
        var answer = new AddContactFavorabilityReq { ContactId = (int)dancer, Favorability = first.addFavor };
        Assert.Equal(Refusal.NotOffered, await ada.Refused(SceneCmd.AddContactFavorability, answer));
        clock.Turn(TimeSpan.FromMilliseconds(first.qteShowTime));
        await ada.Ask(SceneCmd.AddContactFavorability, answer);
        Assert.Equal(Refusal.NotOffered, await ada.Refused(SceneCmd.AddContactFavorability, answer));
        Assert.Equal(favor + first.addFavor, Favor(ada, dancer));
        // Leaving frees the room, so the request that was refused to Bo now succeeds, which
        // Refused reports as None.
        await ada.Ask(SceneCmd.HighHeelTipingLeaveVipRoom, new HighHeelTipingLeaveVipRoomReq { DancerId = dancer });
        Assert.Equal(Refusal.None,
            await bo.Refused(SceneCmd.HighHeelTipingEnterVipRoom, new HighHeelTipingEnterVipRoomReq { DancerId = dancer }));

        void Earn(Player player, long much, Vector3 place)
        {
            lock (server.Universe.Door)
            {
                var citizen = server.Online[player.Account].Citizen!;
                server.Features.Get<Ledger>().Earn(citizen, much);
                citizen.Scene.Teleport(citizen, place);
            }
        }

        long Money(Player player)
        {
            lock (server.Universe.Door)
                return server.Online[player.Account].Citizen!.Goods.Cash;
        }

        // A dancer without an entry among the contacts counts as favour 0, as before the first
        // tip.
        int Favor(Player player, uint who)
        {
            lock (server.Universe.Door)
                return server.Online[player.Account].Citizen!.Affairs.ContactInfo!.ContactRelationInfo
                    .Find(one => one.ContactId == who)?.Favorability ?? 0;
        }
    }
}
