/*
 * Drives the chair and sofa states with presses and compares the actions they ask for with an
 * expected list. The nested sitter answers each request, records it and keeps the callback of the
 * latest movement. Movements don't end by themselves, so a test calls End before the next press
 * can count.
 */
using Veyra.World.Interaction.Seats;
using ActionType = Veyra.Config.ConfigEnum.ActionType;

namespace GameTests;

public class SeatTests
{
    readonly Sitter sitter = new();

    [Fact]
    public void A_sitting_player_turns_step_by_step_within_the_chairs_limits()
    {
        var chair = new InteractWithChairState(sitter);
        // A press before Begin, or to leave while the player is still sitting down, must ask for
        // nothing.
        chair.PressToMove(left: true);
        chair.Begin();
        chair.PressToLeave();
        Assert.Empty(sitter.Asked);
        sitter.End();
        chair.PressToMove(left: true);
        // This press comes during the turn and is dropped. The one after End asks for nothing
        // either, because the turn is at its limit.
        chair.PressToMove(left: true);
        sitter.End();
        chair.PressToMove(left: true);
        Assert.Equal([ActionType.SitTurnFromRight], sitter.Asked);

        // From the front the sitting player's right is on the left of the picture.
        sitter.IsSeenFromFront = true;
        chair.PressToMove(left: true);
        sitter.End();
        // A refused turn is still recorded as asked, but the place stays at 1.
        sitter.IsLet = false;
        chair.PressToMove(left: true);
        Assert.True(chair is { Place: 1, IsSitting: true });
        sitter.IsLet = true;
        chair.PressToLeave();
        Assert.False(sitter.HasLeft);
        sitter.End();
        Assert.True(sitter.HasLeft);
        Assert.Equal([ActionType.SitTurnFromRight, ActionType.SitTurnFromLeft,
            ActionType.SitTurnFromLeft, ActionType.SitExit], sitter.Asked);
    }

    [Fact]
    public void A_player_can_move_along_all_places_of_a_sofa()
    {
        var sofa = new InteractWithSofaState(sitter, 2, 0);
        sofa.Begin();
        sitter.End();
        // Two of the four presses push against an end of the sofa, so only two shuffles are asked
        // for.
        foreach (var (left, place) in new[] { (false, 0), (true, 1), (true, 1), (false, 0) })
        {
            sofa.PressToMove(left);
            sitter.End();
            Assert.Equal(place, sofa.Place);
        }
        Assert.Equal([ActionType.SitShuffleFromRight, ActionType.SitShuffleFromLeft], sitter.Asked);
    }

    sealed class Sitter : ISeated
    {
        Action? atEnd;

        public List<ActionType> Asked { get; } = [];

        public bool IsLet { get; set; } = true;

        public bool HasLeft { get; private set; }

        public bool IsSeenFromFront { get; set; }

        public Task<bool> Ask(ActionType action, int place)
        {
            if (action is not (ActionType.SitEnter or ActionType.SitIdle))
                Asked.Add(action);
            // The task is already complete, so an awaiting caller goes on at once.
            return Task.FromResult(IsLet);
        }

        public void Play(ActionType action, Action atEnd) => this.atEnd = atEnd;

        public void Leave() => HasLeft = true;

        /// <summary>Ends the current movement.</summary>
        public void End() => atEnd?.Invoke();
    }
}
