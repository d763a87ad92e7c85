using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class BreakOffTests
{
    /// What one is busy with, and how long before it one stands.
    static readonly (string Kind, float Before)[] things =
    [
        ("Container", 1.5f), ("Box", 1), ("Crate", 1.2f), ("PearTree", 1), ("CapsuleMachine", 0.9f), ("Bed", 0.7f),
        ("Telescope", 0.9f),
    ];

    static PlayerController Player => PlayerManager.Controller!;

    /// Whatever he is busy with, and whatever comes between: he stands on his feet, is seen, walks by his keys, sees himself from behind, and
    /// the thing is free.
    [Fact]
    public void Nobody_is_trapped_in_what_he_does()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var home = Player.Transform.Position;
        string[] others = ["teleport", "death", "nothing there"];
        foreach (var (number, (kind, before)) in things.Index())
            foreach (var end in new[] { "keys", others[number % others.Length] })
            {
                var (entity, place, turn) = server.Find(kind);
                Put(place + Vector3.Transform(new Vector3(0, 0.1f, before), Angles.ToRotation(new Vector3(0, turn, 0))));
                game.RestUntil(() => Offers().Any(offer => offer.Thing.NetId == entity), () => $"{kind} offers nothing before {end}.");
                Player.PlayerNewInteractComp.Take(Offers().First(offer => offer.Thing.NetId == entity));
                game.RestUntil(static () => Player.FsmComp.CurrentState is not (MoveState or CrouchState), () => $"{kind} can't be used before {end}.");
                game.Run(1);
                switch (end)
                {
                    case "keys":
                        Click(Key.Escape);
                        // A box is thrown.
                        Player.InputComp.SetIsAttack(kind == "Box");
                        Hold(Key.W, IsFree);
                        Player.InputComp.SetIsAttack(false);
                        break;
                    case "teleport":
                        Put(home);
                        break;
                    case "nothing there":
                        server.TakeAway(entity);
                        break;
                    default:
                        server.Kill();
                        game.RestUntil(static () => Player.Data!.BaseStatus!.IsDead);
                        game.RestUntil(static () => !Player.Data!.BaseStatus!.IsDead);
                        break;
                }
                game.RestUntil(IsFree, () => $"{kind}, {end}: he is in {Player.FsmComp.CurrentState}, seen by {CameraManager.CurrentMode}.");
                game.RestUntil(() => server.WhoUses(entity) == 0, () => $"{kind}, {end}: it isn't free.");
                Assert.True(Player.BodyPartsMap!.Object.IsActiveInTree, $"{kind}, {end}: nobody sees him.");
                game.RestUntil(static () => !PlayedGame.IsSeen("canvas-loadingNew"));
                // Something may stand on one side.
                Assert.True(new[] { Key.W, Key.S, Key.A, Key.D }.Any(Walks), $"{kind}, {end}: his keys are dead.");
            }

        bool Walks(Key key)
        {
            var from = Player.Transform.Position;
            Hold(key, static () => true, 0.5);
            return Vector3.Distance(from, Player.Transform.Position) > 0.3f;
        }

        static IReadOnlyList<ThingOffer> Offers() => Player.PlayerNewInteractComp.Offers;

        static bool IsFree() => Player.FsmComp.CurrentState is MoveState && CameraManager.CurrentMode == CameraMode.ThirdPerson;

        void Put(Vector3 place)
        {
            server.Teleport(place + Vector3.UnitY * 0.1f);
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, place) < 1.5f);
            game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState && !PlayedGame.IsSeen("canvas-loadingNew"));
        }

        void Click(Key key)
        {
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
            game.Run(0.1);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
            game.Run(0.1);
        }

        void Hold(Key key, Func<bool> until, double seconds = 0)
        {
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
            game.Run(seconds);
            game.RestUntil(until);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
        }
    }
}
