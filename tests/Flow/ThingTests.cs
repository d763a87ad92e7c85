using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class ThingTests
{
    const int Opened = Veyra.Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, Pear = 201;

    static PlayerController Player => PlayerManager.Controller!;

    static PlayerNewInteractComp Interaction => Player.PlayerNewInteractComp;

    /// A crate forced open, what falls out taken, a pear tree shaken, something eaten and something dropped, a light switched
    /// on, a door opened, and a rest on a bench. Before that something calls him away from most of them.
    [Fact]
    public void Things_are_opened_taken_eaten_dropped_switched_and_sat_upon()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var hands = new Handyman(game, server);

        hands.IsCalledAway("Crate", 1.2f, Handyman.End.EscapeAtOnce);
        var things = Finds;
        var crate = hands.GoTo("Crate", 1.2f);
        hands.Take(crate, static () => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
        // The game runs ahead of the server, which believes nobody who is so fast.
        server.Clock.Turn(TimeSpan.FromSeconds(2));
        hands.Hold(Key.F, static () => Player.FsmComp.CurrentState is MoveState);
        game.RestUntil(() => crate.HasFlag(Opened), () => $"It stays shut, used by {server.WhoUses(crate.NetId)}.");
        Assert.DoesNotContain(Interaction.Offers, offer => offer.Thing == crate);
        // What is small flies into the bag. For the rest he reaches out: whatever else stands there, it is nearer.
        game.RestUntil(static () => Scattered.Any());
        game.RestUntil(static () => !Scattered.Any(static thing => Veyra.Config.ConfigLoader.ItemMap[thing.AssetFlag].snap),
            static () => $"{string.Join(", ", Scattered.Select(static thing => thing.AssetFlag))} lie there.");
        var left = Scattered.Count();
        if (left > 0)
            Press(() => Scattered.Count() < left);
        Assert.True(Finds > things, "The bag has nothing of it.");

        hands.IsCalledAway("PearTree", 1, Handyman.End.Escape);
        var tree = hands.GoTo("PearTree", 1);
        Press(static () => UIManager.TryGetPanel<GatherQtePanel>(PanelEnum.GatherQte, out _));
        game.RestUntil(static () => PlayedGame.IsSeen("gp-gatherLineExcellent"));
        game.Click(Key.F);
        game.RestUntil(() => tree.HasFlag(Opened) && Player.FsmComp.CurrentState is MoveState);
        // The bag says so when the disk has it.
        game.RestUntil(static () => Bag.GetItemAmount(Pear) > 1, static () => "Nothing has fallen.");
        Assert.DoesNotContain(Interaction.Offers, offer => offer.Thing == tree);

        var pear = Bag.GetItemByCfgId(Pear)!;
        var (cell, count) = (pear.Index, pear.Amount);
        var health = Health;
        server.Hurt(50);
        game.RestUntil(() => Health < health);
        health = Health;
        StoreManager.Backpack.Op.UseItem(cell, null);
        game.RestUntil(() => Bag.GetItemAmount(Pear) == count - 1 && Health > health);
        StoreManager.Backpack.Op.DropItem(cell, 1, null);
        game.RestUntil(() => Bag.GetItemAmount(Pear) == count - 2 && NetObjectManager.Objects.Values.Any(static thing => thing.AssetFlag == Pear));

        foreach (var kind in new[] { "Lantern", "ShedDoor" })
        {
            var thing = hands.GoTo(kind, 1.1f);
            hands.Take(thing, () => thing.HasFlag(Opened));
        }

        hands.IsCalledAway("DeadTree", 1.2f, Handyman.End.Hurt);
        hands.IsCalledAway("Box", 1, Handyman.End.Teleport);
        var box = hands.GoTo("Box", 1);
        hands.Take(box, () => Player.FsmComp.CurrentState is HoldUpState && box.Transform.Position.Y > 1.8f);
        game.Run(0.6);
        Player.InputComp.SetIsAttack(true);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
        Player.InputComp.SetIsAttack(false);
        game.RestUntil(() => box.Transform.Position.Y < 0.6f && !box.HasFlag(Veyra.Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING));

        var container = hands.GoTo("Container", 1.5f);
        hands.Take(container, static () => Player.FsmComp.CurrentState is HideState);
        game.Run(1.5);
        hands.Hold(Key.W, static () => Player.FsmComp.CurrentState is MoveState);
        hands.IsCalledAway("Container", 1.5f, Handyman.End.Loss);

        hands.GoTo("Seat", 0.9f);
        Press(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState);
        game.Run(2);
        hands.Hold(Key.W, static () => Player.FsmComp.CurrentState is MoveState);

        void Press(Func<bool> until)
        {
            game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") || PlayedGame.IsSeen("btn-itemHint"));
            game.Run(0.3);
            game.Click(Key.F);
            game.RestUntil(until, static () => $"F leads to {Player.FsmComp.CurrentState} at {Player.Transform.Position}.");
        }
    }

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// What has fallen out of the crate and lies there.
    static IEnumerable<NetObject> Scattered =>
        NetObjectManager.Objects.Values.Where(static thing => thing.Alive()?.Get<ScatteredFind>() != null);

    static int Finds => Bag.Items.Values.Where(static item => item.CfgId is > 200 and < 300).Sum(static item => item.Amount);

    static double Health => DataManager.Player!.GASData!.Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT]
        .CurrentValue;
}
