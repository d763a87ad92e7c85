/*
 * Puts the player to use one object after another against a local server, cuts each use off in its
 * own way, and checks that he gets his freedom back. Each round takes an entry of the table,
 * teleports him in front of the object, takes its offer until his state is a busy one, brings
 * about the end, and waits for both the client and the server to let go. One server and one game
 * serve the whole table, so a round starts from whatever the round before has left behind.
 */
using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class BreakOffTests
{
    /// What one is busy with, how long before it one stands, and what ends it.
    static readonly (string Kind, float Before, End End)[] things =
    [
        ("Crate", 1.2f, End.EscapeAtOnce), ("PearTree", 1, End.Escape), ("Bed", 0.7f, End.Step), ("Telescope", 0.9f, End.Escape),
        ("ToolBox", 1.1f, End.Hurt), ("Container", 1.5f, End.Loss), ("Box", 1, End.Teleport), ("CapsuleMachine", 0.9f, End.Death),
    ];

    enum End { EscapeAtOnce, Escape, Step, Hurt, Loss, Teleport, Death }

    static PlayerController Player => PlayerManager.Controller!;

    static IReadOnlyList<ThingOffer> Offers => Player.PlayerNewInteractComp.Offers;

    /// <summary>
    /// Not the opposite of IsFree: while he changes states or a scene loads, both can be false, so
    /// the test waits for each of them separately.
    /// </summary>
    static bool IsBusy => Player.FsmComp.CurrentState is StillStateBase or HoldUpState;

    static bool IsFree => Player.FsmComp.CurrentState is MoveState && CameraManager.CurrentMode == CameraMode.ThirdPerson && !InputManager.IsOff
        && !PlayedGame.IsSeen("canvas-loadingNew");

    /// Whatever he is busy with, and whatever comes between: he stands on his feet, sees himself from behind, walks by his keys, and
    /// the thing is free.
    [Fact]
    public void Nobody_is_trapped_in_what_he_does()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        foreach (var (kind, before, end) in things)
        {
            var (entity, place, turn) = server.Find(kind);
            // The distance runs along the object's own forward direction, so at a turn of 0 the
            // crate's 1.2 puts him at place + (0, 0.1, 1.2).
            var stand = place + Vector3.Transform(new Vector3(0, 0.1f, before), Angles.ToRotation(new Vector3(0, turn, 0)));
            server.Teleport(stand);
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, stand) < 1.5f && IsFree && Offers.Any(IsIt),
                () => $"{kind} offers nothing before {end}.");
            // What lies in his way may come with the next frames.
            game.Run(0.5);
            // The half second may have brought something that withdraws the offer or his freedom,
            // so both are checked again before he takes it.
            game.RestUntil(() => IsFree && Offers.Any(IsIt));
            // Whom something has held up on his way there tries again.
            game.RestUntil(() =>
            {
                // This runs again at each check until he is busy, and First would throw if the
                // offer were gone at that moment.
                if (Offers.Any(IsIt))
                    Player.PlayerNewInteractComp.Take(Offers.First(IsIt));
                return IsBusy;
            }, () => $"{kind} can't be used before {end}: he is in "
                + $"{Player.FsmComp.CurrentState} at {Player.Transform.Position}, it at {place}, used by {server.WhoUses(entity)}.");
            // EscapeAtOnce skips this second so that the key arrives while the use is only
            // beginning. The others must show first that the use lasts.
            if (end != End.EscapeAtOnce)
                game.Run(1);
            Assert.True(IsBusy, $"{kind} lets go of him by itself before {end}.");
            switch (end)
            {
                case End.EscapeAtOnce or End.Escape:
                    Hold(Key.Escape, 0.1);
                    break;
                case End.Step:
                    // He lies down first.
                    game.Run(4);
                    Hold(Key.W, 0.5);
                    break;
                case End.Hurt:
                    server.Hurt(5);
                    break;
                case End.Loss:
                    server.TakeAway(entity);
                    break;
                case End.Teleport:
                    // The target is only 0.1 above the place where he was put, so it is the
                    // teleport itself that has to end the use, not the distance.
                    server.Teleport(stand + new Vector3(0, 0.1f, 0));
                    break;
                default:
                    server.Kill();
                    // He is still alive right after the call, so without this wait the next one
                    // would pass before he has died.
                    game.RestUntil(static () => Player.Data!.BaseStatus!.IsDead);
                    game.RestUntil(static () => !Player.Data!.BaseStatus!.IsDead);
                    break;
            }
            game.RestUntil(static () => IsFree, () => $"{kind}, {end}: he is in {Player.FsmComp.CurrentState}, seen by "
                + $"{CameraManager.CurrentMode}, with the keys of {string.Join(", ", InputManager.CurrentModeNames)}.");
            game.RestUntil(() => server.WhoUses(entity) == 0, () => $"{kind}, {end}: it isn't free.");
            // Something may stand on one side.
            Assert.True(new[] { Key.S, Key.A, Key.D, Key.W }.Any(Walks), $"{kind}, {end}: his keys are dead.");

            bool IsIt(ThingOffer offer) => offer.Thing.NetId == entity;
        }

        // Any stops at the first key that moves him more than 0.3, so a wall on one side doesn't
        // fail the test.
        bool Walks(Key key)
        {
            var from = Player.Transform.Position;
            Hold(key, 0.5);
            return Vector3.Distance(from, Player.Transform.Position) > 0.3f;
        }

        void Hold(Key key, double seconds)
        {
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
            game.Run(seconds);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
            game.Run(0.1);
        }
    }
}
