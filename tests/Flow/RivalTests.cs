/*
 * Lets two players compete for the same objects on a server, without running the game itself, and
 * checks that one of them gets each object. GoTo brings both to an object, and the helpers below
 * the test send a request and turn the answer into true or false. The stages build on each other:
 * the opened crate supplies the items, and whoever doesn't get the last seat stays to drop
 * something before the restart.
 */
using ServerTests;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace FlowTests;

public class RivalTests
{
    const int Force = 6010021, Done = 6010014, Break = 6010020, Take = 6010007;

    /// <summary>
    /// Two players want the same object. One gets it, and it is free again once he stops or leaves. Nothing may be duplicated or lost, even
    /// by a restart of the server.
    /// </summary>
    [Fact]
    public void Only_one_of_two_players_gets_an_object()
    {
        using var server = new NearServer();
        var (ada, bo) = (server.Join("Ada"), server.Join("Bo"));
        var crate = GoTo("Crate");
        Assert.False(Ask(ada, crate, Take), "A crate was taken like an item.");
        Assert.False(Ask(ada, crate, Done), "A crate was opened that nobody had begun to open.");
        // Ask blocks until the answer is there, so AsParallel is what lets both requests compete.
        // Which player wins is left open.
        Assert.Equal(1, new[] { ada, bo }.AsParallel().Count(player => Ask(player, crate, Force)));
        // Break succeeds only for the player who holds the crate, so it also reveals the winner.
        // The loser becomes first: if Ada's Break works, Bo is next, and otherwise Bo still has to
        // let go.
        var (first, second) = Ask(ada, crate, Break) ? (bo, ada) : (ada, bo);
        if (first == ada)
            Assert.True(Ask(bo, crate, Break));
        Assert.True(Ask(first, crate, Force));
        Assert.False(Ask(first, crate, Done), "The crate was opened too fast.");
        Assert.False(Ask(second, crate, Force), "Two players open the same crate.");
        server.Clock.Turn(TimeSpan.FromSeconds(3));
        // The time needed has passed by now, so a refusal can only be about who began to open the
        // crate.
        Assert.False(Ask(second, crate, Done), "A player finished opening the other one's crate.");
        Assert.True(Ask(first, crate, Done));
        Assert.False(Ask(second, crate, Force), "An open crate was opened again.");

        // For ten seconds, the contents belong to the player who opened the crate.
        var finds = server.Finds();
        Assert.NotEmpty(finds);
        Assert.False(Ask(second, finds[0], Take));
        Assert.True(Ask(first, finds[0], Take));
        server.Clock.Turn(TimeSpan.FromSeconds(12));
        server.Let();
        // The ten seconds are over, so either player may take the second item, but just one does.
        // With the one taken before, two are gone from the ground.
        Assert.Equal(1, new[] { ada, bo }.AsParallel().Count(player => Ask(player, finds[1], Take)));
        Assert.Equal(finds.Length - 2, server.Finds().Length);

        // On a sofa, a player can move over to a free seat.
        ulong sofa = GoTo("Sofa"), beside = 0;
        // Each seat of a sofa is a thing of its own, so this looks within 3 m of Ada for another
        // one.
        server.Meet(ada.Account, (_, citizen) => beside = citizen.Scene.Entities.Near<Veyra.Server.World.Thing>(citizen.Role.Place, 3)
            .First(thing => thing.Kind.Name == "Sofa" && thing.Entity != sofa).Entity);
        Assert.False(MoveOver(ada, beside), "A standing player moved over on a sofa.");
        Assert.True(Sit(ada, sofa) && Sit(bo, beside));
        Assert.False(MoveOver(ada, beside), "A player moved to a taken seat.");
        Assert.True(Ask(bo, SceneCmd.StopInteract, new StopInterActReq()));
        Assert.True(MoveOver(ada, beside));
        // Moving over must also free the old seat, for which WhoUses gives 0.
        Assert.Equal((0ul, ada.Account), (server.WhoUses(sofa), server.WhoUses(beside)));

        var seat = GoTo("Seat");
        Assert.Equal(1, new[] { ada, bo }.AsParallel().Count(player => Sit(player, seat)));
        // Ada's second try must fail whoever won: the seat is taken, even if by herself.
        var sitting = Sit(ada, seat) ? throw new InvalidOperationException("Two players sit on one seat.") : server.WhoUses(seat);
        (sitting == ada.Account ? ada : bo).Dispose();
        var left = sitting == ada.Account ? bo : ada;
        // The winner left without standing up, and the server may need a while to notice, so the
        // other keeps trying for up to 20 s.
        Assert.True(SpinWait.SpinUntil(() => Sit(left, seat), TimeSpan.FromSeconds(20)), "The seat of a player who has left isn't free.");

        // Try to drop impossible amounts, then a possible one. Everything must still be there after a restart.
        var lying = server.Finds().Length;
        var (cell, count) = server.FirstFind(left.Account);
        foreach (var wrong in new[] { 0, -1, 2_000_000_000 })
            Assert.False(Ask(left, SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cell, Quantity = wrong }));
        Assert.True(Ask(left, SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cell, Quantity = 1 }));
        // Exactly one more item lies there, so the refused amounts have left nothing behind.
        Assert.Equal(lying + 1, server.Finds().Length);
        server.Stop();
        server.StartAgain();
        Assert.Equal(lying + 1, server.Finds().Length);

        ulong GoTo(string kind)
        {
            // Only the object from Bo's call is returned, so the test relies on both players being
            // put at the same one.
            server.Put(ada.Account, kind);
            return server.Put(bo.Account, kind);
        }
    }

    static bool Ask(Player player, ulong thing, int command) => Ask(player, SceneCmd.StartAbility, new StartAbilityReq
        { AbilityId = Flag.GAS_ABILITY_INTERACT, CommandId = command, Target = new GASTargetProto { Entity = thing } });

    static bool Sit(Player player, ulong seat) =>
        Ask(player, SceneCmd.OccupyFurnitureInteractPoint, new OccupyFurnitureInteractPointReq { EntityId = seat });

    static bool MoveOver(Player player, ulong seat) =>
        Ask(player, SceneCmd.StartInteract, new StartInterActReq { TargetEntity = seat, ActionType = 6004 });

    /// <summary>
    /// Any answer other than a reply counts as a refusal, so callers can't tell the reasons apart.
    /// </summary>
    static bool Ask<T>(Player player, Command<T> what, T request) where T : PbObj =>
        Task.Run(() => player.AskRaw(what, request)).Result.Kind == MessageKind.Reply;
}
