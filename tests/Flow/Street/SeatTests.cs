using Engine.Input;
using Veyra.Server.World;

namespace FlowTests.Street;

public class SeatTests
{
    const int Juice = 1;

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// A mission asks the player to sit down beside Leon. The player stands at Leon's end of the bench or behind Leon, and has to walk
    /// around it and past him. He stays where he sits.
    /// </summary>
    /// <param name="along">Distance in metres from Leon to the player along the bench; negative towards the free seat.</param>
    /// <param name="behind">Distance in metres behind Leon.</param>
    [Theory]
    [InlineData(0.78f, 0)]
    [InlineData(-0.2f, 1)]
    public void A_seat_is_reached_from_the_other_side_of_the_bench(float along, float behind) => SharedGame.Play((game, server) =>
    {
        var leon = Meet(game, server, new Vector3(along, 0, behind));
        var offer = default(ThingOffer);
        game.RestUntil(() =>
        {
            offer = Player.PlayerNewInteractComp.Offers.FirstOrDefault(static one => one.Seat != null);
            return offer.Thing != null;
        });
        Player.PlayerNewInteractComp.Take(offer);
        game.RestUntil(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState || !Player.PlayerNewInteractComp.IsBusy);
        Assert.IsType<AnimationSynchInteractState>(Player.FsmComp.CurrentState);
        Assert.True(Find(leon) != null, "The player has pushed Leon away.");
    });

    [Fact]
    public void Whoever_sits_on_a_bench_stays_there_when_the_player_runs_into_him() => SharedGame.Play(static (game, server) =>
    {
        var place = Meet(game, server, new Vector3(0, 0, -3));
        var leon = Find(place)!;
        var sitting = leon.FsmComp.CurrentState;
        // Passers-by may stand in front of the bench. The player walks around them, and keeps running once he has reached Leon.
        var stroller = new Stroller();
        var end = double.MaxValue;
        game.RestUntil(() =>
        {
            Assert.Equal((sitting, leon), (leon.FsmComp.CurrentState, Find(place)));
            if (end < double.MaxValue)
                Marksman.Press(Key.W, MathF.Abs(Marksman.Aim(place + Vector3.UnitY).X) < 20);
            else if (stroller.GoTo(place, near: 0.75f))
                end = Time.Now + 2;
            return Time.Now > end;
        });
    });

    /// <summary>
    /// Begins the stage of the mission in which Leon sits on the bench, and puts the player to a place relative to him. Returns Leon's
    /// place.
    /// </summary>
    static Vector3 Meet(PlayedGame game, NearServer server, Vector3 from)
    {
        const int sitDown = 3;
        var leon = default(Vector3);
        server.Meet(1, (running, citizen) =>
        {
            leon = running.Tables.Missions.All[Juice].units.First(static unit => unit.person == "Leon").position;
            running.Features.Get<Missions>().Begin(Juice, citizen, sitDown);
        });
        new Handyman(game, server).Put(leon + from);
        game.RestUntil(() => Find(leon) != null);
        // The player lands on the ground first.
        game.Run(0.5);
        return leon;
    }

    static MonsterController? Find(Vector3 place) =>
        MonsterManager.MonsterMap.Values.FirstOrDefault(npc => Vector3.Distance(npc.Transform.Position, place) < 0.05f);
}
