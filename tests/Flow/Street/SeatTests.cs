using Veyra.Protocol;
using Veyra.Server.World;

namespace FlowTests.Street;

public class SeatTests
{
    static PlayerNewInteractComp Interaction => PlayerManager.Controller!.PlayerNewInteractComp;

    /// <summary>
    /// Another player sits on a bench. This one stands at her end of it and wants the other seat, so he has to walk around the bench.
    /// </summary>
    [Fact]
    public void The_free_seat_of_a_bench_can_be_reached_from_beside_the_other() => SharedGame.Play(static (game, server) =>
    {
        using var dora = server.Join("Dora");
        var (hers, free) = (default(Thing), default(Thing));
        server.Meet(dora.Account, (_, citizen) =>
        {
            var things = citizen.Scene.Entities;
            (hers, free) = things.Near<Thing>(citizen.Role.Place, 300).Where(seat => IsFreeSeat(seat, things))
                .OrderBy(seat => Vector3.Distance(seat.Place, citizen.Role.Place))
                .Select(seat => (seat, things.Near<Thing>(seat.Place, 1.2f)
                    .FirstOrDefault(other => other != seat && IsFreeSeat(other, things))))
                .First(static pair => pair.Item2 != null);
            citizen.Scene.Teleport(citizen, hers!.Place);
        });
        Assert.Equal(MessageKind.Reply, Task.Run(() => dora.AskRaw(SceneCmd.OccupyFurnitureInteractPoint,
            new OccupyFurnitureInteractPointReq { EntityId = hers!.Entity })).Result.Kind);

        new Handyman(game, server).Put(hers!.Place + Vector3.Normalize(hers.Place - free!.Place) * 0.8f);
        var offer = default(ThingOffer);
        game.RestUntil(() =>
        {
            // Passers-by may sit there.
            NetObjectManager.Query(free.Entity)?.Reserve();
            offer = Interaction.Offers.FirstOrDefault(one => one.Thing.NetId == free.Entity);
            return offer.Thing != null;
        });
        Interaction.Take(offer);
        game.RestUntil(static () => !Interaction.IsBusy || PlayerManager.Controller!.FsmComp.CurrentState is AnimationSynchInteractState);
        Assert.IsType<AnimationSynchInteractState>(PlayerManager.Controller!.FsmComp.CurrentState);

        static bool IsFreeSeat(Thing thing, SceneEntities things) => thing.Kind.Name == "Seat" && !things.Near<Npc>(thing.Place, 2).Any();
    });
}
