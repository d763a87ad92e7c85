using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class ThingTests
{
    const int Opened = Veyra.Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED;

    static PlayerController Player => PlayerManager.Controller!;

    static PlayerNewInteractComp Interaction => Player.PlayerNewInteractComp;

    /// By keys alone: a crate forced open, what falls out taken, a pear tree shaken, something eaten and something dropped, a light switched
    /// on, a door opened, and a rest on a bench.
    [Fact]
    public void Things_are_opened_taken_eaten_dropped_switched_and_sat_upon()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);

        var crate = GoTo("Crate", new Vector3(0, 0.1f, 1.2f));
        Press(() => Player.FsmComp.CurrentState is NewInteractState);
        game.RestUntil(static () => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F));
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F));
        game.RestUntil(() => crate.HasFlag(Opened));
        Assert.DoesNotContain(Interaction.Offers, offer => offer.Thing == crate);

        game.RestUntil(static () => Interaction.Offers.Any(static offer => offer.Thing.AssetFlag is > 200 and < 300));
        Press(static () => Bag.Items.Values.Any(static item => item.CfgId is > 200 and < 300));

        var tree = GoTo("PearTree", new Vector3(0, 0.1f, 1));
        var pears = Bag.GetItemAmount(201);
        Press(static () => UIManager.TryGetPanel<GatherQtePanel>(PanelEnum.GatherQte, out _));
        game.RestUntil(static () => PlayedGame.IsSeen("gp-gatherLineExcellent"));
        game.Click(Key.F);
        game.RestUntil(() => tree.HasFlag(Opened) && Player.FsmComp.CurrentState is MoveState);
        // The bag says so when the disk has it.
        game.RestUntil(() => Bag.GetItemAmount(201) > pears, static () => "Nothing has fallen.");

        var pear = Bag.GetItemByCfgId(201)!;
        var (cell, count) = (pear.Index, pear.Amount);
        var health = Health;
        server.Hurt(50);
        game.RestUntil(() => Health < health);
        health = Health;
        StoreManager.Backpack.Op.UseItem(cell, null);
        game.RestUntil(() => Bag.GetItemAmount(201) == count - 1 && Health > health);
        StoreManager.Backpack.Op.DropItem(cell, 1, null);
        game.RestUntil(() => Bag.GetItemAmount(201) == count - 2 && NetObjectManager.Objects.Values.Any(static thing => thing.AssetFlag == 201));

        foreach (var kind in new[] { "Lantern", "ShedDoor" })
        {
            var thing = GoTo(kind, new Vector3(0, 0.1f, 1.1f));
            game.RestUntil(() => Interaction.Offers.Any(offer => offer.Thing == thing));
            Interaction.Take(Interaction.Offers.First(offer => offer.Thing == thing));
            game.RestUntil(() => thing.HasFlag(Opened));
        }

        GoTo("Container", new Vector3(0, 0.1f, 1.5f));
        Press(static () => Player.FsmComp.CurrentState is HideState);
        game.Run(1.5);
        GetUp();

        var box = GoTo("Box", new Vector3(0, 0.1f, 1));
        game.RestUntil(() => Interaction.Offers.Any(offer => offer.Thing == box));
        Interaction.Take(Interaction.Offers.First(offer => offer.Thing == box));
        game.RestUntil(() => Player.FsmComp.CurrentState is HoldUpState && box.Transform.Position.Y > 1.8f);
        game.Run(0.6);
        Player.InputComp.SetIsAttack(true);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
        Player.InputComp.SetIsAttack(false);
        game.RestUntil(() => box.Transform.Position.Y < 0.6f && !box.HasFlag(Veyra.Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING));

        GoTo("Seat", new Vector3(0, 0.1f, 0.9f));
        Press(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState);
        game.Run(2);
        GetUp();

        void GetUp()
        {
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
            game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        }

        NetObject GoTo(string kind, Vector3 before)
        {
            var (entity, place, turn) = server.Find(kind);
            server.Teleport(place + Vector3.Transform(before, Angles.ToRotation(new Vector3(0, turn, 0))));
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, place) < 2 && Interaction.Offers.Any(offer => offer.Thing.NetId == entity || offer.Seat != null && kind == "Seat"),
                () => $"{kind} at {place} offers nothing at {Player.Transform.Position}. There: "
                    + string.Join(", ", Interaction.Offers.Select(static offer => $"{offer.Thing.Object.Name} {offer.Command?.id}")));
            return NetObjectManager.Query(entity)!;
        }

        void Press(Func<bool> until)
        {
            game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") || PlayedGame.IsSeen("btn-itemHint"));
            game.Run(0.3);
            game.Click(Key.F);
            game.RestUntil(until, static () => $"F leads to {Player.FsmComp.CurrentState} at {Player.Transform.Position}.");
        }
    }

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    static double Health => DataManager.Player!.GASData!.Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT]
        .CurrentValue;
}
