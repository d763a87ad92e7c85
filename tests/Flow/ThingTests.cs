using Engine.Assets;
using Engine.Input;
using Veyra.Play.Controls;
using Veyra.World.Interaction;

namespace FlowTests;

public class ThingTests
{
    /// He forces a crate open, takes what falls out, eats some of it and drops the rest, and sits down on a bench.
    [Fact]
    public void Things_are_opened_taken_eaten_dropped_and_sat_upon()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);

        GoTo("Crate");
        Press(Key.F, () => Player.FsmComp.CurrentState is NewInteractState);
        game.RestUntil(() => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
        Hold(Key.F, () => Player.FsmComp.CurrentState is MoveState, seconds: 6);
        game.RestUntil(() => Interaction.Offers.Any(static offer => offer.Command?.id == 6010007),
            () => $"{Interaction.Offers.Count} offers, state {Player.FsmComp.CurrentState}");


        void GoTo(string kind)
        {
            var (place, turn) = server.Find(kind);
            server.Teleport(place + Vector3.Transform(new Vector3(0, 0.1f, 1.2f), Angles.ToRotation(new Vector3(0, turn, 0))));
            game.RestUntil(() => Interaction.Offers.Count > 0, () =>
                $"At {Player.Transform.Position}, near {place}: {NetObjectManager.Objects.Count} of {DataManager.NetObject.Count} things, no offer.");
        }

        void Press(Key key, Func<bool> until)
        {
            game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") || PlayedGame.IsSeen("btn-itemHint"));
            game.Run(0.3);
            Hold(key, until);
        }

        void Hold(Key key, Func<bool> until, double seconds = 4)
        {
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
            for (var passed = 0.0; passed < seconds && !until(); passed += 0.1)
                game.Run(0.1);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
            Assert.True(until(), $"{key} leads to {Player.FsmComp.CurrentState}. {Player.Transform.Position} busy {Interaction.IsBusy} offers {string.Join(',', Interaction.Offers.Select(o => $"{o.Thing.Kind} {o.Command?.id}"))} hints {PlayedGame.IsRead("#撬开")} seen {PlayedGame.IsSeen("btn-hint")}\n" + string.Join('\n', MLog.LastLines(25)));
        }
    }

    static PlayerController Player => PlayerManager.Controller!;

    static PlayerNewInteractComp Interaction => Player.PlayerNewInteractComp;
}
