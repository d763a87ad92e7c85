using Veyra.Server.World;

namespace FlowTests.Street;

public class SeatTests
{
    const int Juice = 1;

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// A mission asks the player to sit down beside Leon. The player stands at Leon's end of the bench, and has to walk around it and past
    /// Leon, who stays where he sits.
    /// </summary>
    [Fact]
    public void A_seat_is_reached_from_the_other_end_of_the_bench() => SharedGame.Play(static (game, server) =>
    {
        const int sitDown = 3;
        var (leon, seat) = (default(Vector3), default(Vector3));
        server.Meet(1, (running, citizen) =>
        {
            var units = running.Tables.Missions.All[Juice].units;
            leon = units.First(static unit => unit.person == "Leon").position;
            seat = units.First(static unit => unit.thing == "Seat").position;
            running.Features.Get<Missions>().Begin(Juice, citizen, sitDown);
        });
        new Handyman(game, server).Put(leon + Vector3.Normalize(leon - seat) * 0.78f);
        var offer = default(ThingOffer);
        game.RestUntil(() =>
        {
            offer = Player.PlayerNewInteractComp.Offers.FirstOrDefault(static one => one.Seat != null);
            return offer.Thing != null && IsLeonThere();
        });
        Player.PlayerNewInteractComp.Take(offer);
        game.RestUntil(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState || !Player.PlayerNewInteractComp.IsBusy);
        Assert.IsType<AnimationSynchInteractState>(Player.FsmComp.CurrentState);
        Assert.True(IsLeonThere(), "The player has pushed Leon away.");

        bool IsLeonThere() => MonsterManager.MonsterMap.Values.Any(npc => Vector3.Distance(npc.Transform.Position, leon) < 0.05f);
    });
}
