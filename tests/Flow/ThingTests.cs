/*
 * Plays one long session against a server of its own, in which the player uses one street object
 * after another. The Handyman walks to things and takes them, the local Press handles plain
 * presses of F, and the static properties read the bag, the health and the scattered items anew at
 * each call. The order matters: the tree must yield the pears that are later eaten and dropped,
 * and the change of scene comes last because it takes the player away from the street.
 */
using Engine.Assets;
using Engine.Input;
using Engine.Sound.Mixing;

namespace FlowTests;

public class ThingTests
{
    /// <summary>
    /// Pear is the item's id in the bag and also the AssetFlag of a pear lying on the ground.
    /// </summary>
    const int Opened = Veyra.Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, Pear = 201;

    static PlayerController Player => PlayerManager.Controller!;

    static PlayerNewInteractComp Interaction => Player.PlayerNewInteractComp;

    /// <summary>
    /// Forces a crate open and takes its contents, shakes a pear tree, eats and drops a pear, switches on a light, opens a door, and sits
    /// on a bench. Most of these are interrupted first.
    /// </summary>
    [Fact]
    public void Objects_of_the_street_can_be_used()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var hands = new Handyman(game, server);

        hands.IsCalledAway("Crate", 1.2f, Handyman.End.EscapeAtOnce);
        // Counted before the crate opens, to be compared once its contents have been picked up.
        var things = Finds;
        var crate = hands.GoTo("Crate", 1.2f);
        hands.Take(crate, static () => UIManager.TryGetPanel<QTEPanel>(PanelEnum.QTE, out _));
        // Game time runs faster than the server's, which would refuse so quick a player.
        server.Clock.Turn(TimeSpan.FromSeconds(2));
        // MoveState only shows that the player has finished. Whether the crate is open is told by
        // its flag, which is awaited next.
        hands.Hold(Key.F, static () => Player.FsmComp.CurrentState is MoveState);
        game.RestUntil(() => crate.HasFlag(Opened), () => $"The crate stays shut, used by {server.WhoUses(crate.NetId)}.");
        Assert.DoesNotContain(Interaction.Offers, offer => offer.Thing == crate);
        // Small items fly into the bag. Larger ones have to be picked up, and are nearer than anything else there.
        game.RestUntil(static () => Scattered.Any());
        // Waits only for the items whose configuration says that they snap to the player. The
        // others would lie there forever.
        game.RestUntil(static () => !Scattered.Any(static thing => Veyra.Config.ConfigLoader.ItemMap[thing.AssetFlag].snap),
            static () => $"{string.Join(", ", Scattered.Select(static thing => thing.AssetFlag))} still lie on the ground.");
        // May be zero, depending on what the crate held. A press of F is complete as soon as one
        // item fewer lies there.
        var left = Scattered.Count();
        if (left > 0)
            Press(() => Scattered.Count() < left);
        Assert.True(Finds > things, "The bag has none of the crate's contents.");

        hands.IsCalledAway("PearTree", 1, Handyman.End.Escape);
        var tree = hands.GoTo("PearTree", 1);
        Press(static () => UIManager.TryGetPanel<GatherQtePanel>(PanelEnum.GatherQte, out _));
        // The key has to fall while this line is visible, so the click follows at once, without a
        // pause in between.
        game.RestUntil(static () => PlayedGame.IsSeen("gp-gatherLineExcellent"));
        game.Click(Key.F);
        game.Run(0.3);
        Assert.True(PlayedGame.IsSeen("gp-gatherResultLevel"));
        // The bag must hold at least two pears, since one is eaten and another dropped below.
        game.RestUntil(() => tree.HasFlag(Opened) && Player.FsmComp.CurrentState is MoveState);
        // The bag changes once the server has saved it.
        game.RestUntil(static () => Bag.GetItemAmount(Pear) > 1, static () => "No pear has fallen into the bag.");
        Assert.DoesNotContain(Interaction.Offers, offer => offer.Thing == tree);
        ShakeAgain();

        var pear = Bag.GetItemByCfgId(Pear)!;
        // Keeps the starting amount, against which all later steps are measured. With 2 pears,
        // eating leaves 1, dropping leaves 0, and picking up makes it 1 again.
        var (cell, count) = (pear.Index, pear.Amount);
        var health = Health;
        // The player is hurt first, so that eating has something to heal. Health is read again
        // after the loss, or the rise couldn't be seen.
        server.Hurt(50);
        game.RestUntil(() => Health < health);
        health = Health;
        StoreManager.Backpack.Op.UseItem(cell, null);
        game.RestUntil(() => Bag.GetItemAmount(Pear) == count - 1 && Health > health);
        StoreManager.Backpack.Op.DropItem(cell, 1, null);
        game.RestUntil(() => Bag.GetItemAmount(Pear) == count - 2
            && NetObjectManager.Objects.Values.Any(static thing => thing.AssetFlag == Pear));
        // Players press the key again before the pear disappears. The server must not be asked for it twice.
        var refusals = new List<string>();
        var listener = new EventListener();
        listener.Listen(ConnectionEvents.RequestRefused, (_, reason, _, _) => refusals.Add(reason));
        var isHeard = false;
        // The sound may be over before the pear is gone, so isHeard stays true once it has been
        // heard. Both must have happened for the taking to end.
        hands.Take(NetObjectManager.Objects.Values.First(static thing => thing.AssetFlag == Pear), () =>
        {
            isHeard |= Mixer.IsPlaying("Interaction_Item_Change", null);
            return isHeard && !NetObjectManager.Objects.Values.Any(static thing => thing.AssetFlag == Pear);
        });
        game.RestUntil(() => Bag.GetItemAmount(Pear) == count - 1);
        // Leaves time for a late refusal of a second request to arrive before the list is checked.
        game.Run(1);
        listener.StopListening();
        Assert.Empty(refusals);

        foreach (var kind in new[] { "Lantern", "ShedDoor" })
        {
            var thing = hands.GoTo(kind, 1.1f);
            hands.Take(thing, () => thing.HasFlag(Opened));
        }

        hands.IsCalledAway("DeadTree", 1.2f, Handyman.End.Hurt);
        hands.IsCalledAway("Box", 1, Handyman.End.Teleport);
        var box = hands.GoTo("Box", 1);
        // The state alone doesn't prove that the box is carried, so its height has to confirm it.
        hands.Take(box, () => Player.FsmComp.CurrentState is HoldUpState && box.Transform.Position.Y > 1.8f);
        game.Run(0.6);
        // Attacking makes the player let go of the box. The input is held until he is back in
        // MoveState and then released, so that it doesn't act on what follows.
        Player.InputComp.SetIsAttack(true);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
        Player.InputComp.SetIsAttack(false);
        // The box has to come down and also lose its mark of being in use, or the server would
        // still count it as taken.
        game.RestUntil(() => box.Transform.Position.Y < 0.6f
            && !box.HasFlag(Veyra.Config.ConfigConst.GameplayFlag.ENTITY_FEATURE_TEST_INTERACTING));

        var container = hands.GoTo("Container", 1.5f);
        hands.Take(container, static () => Player.FsmComp.CurrentState is HideState);
        game.RestUntil(static () => Mixer.IsPlaying("Player_Climb", Player.Object), static () => "Climbing into the container is silent.");
        game.Run(1.5);
        hands.Hold(Key.W, static () => Player.FsmComp.CurrentState is MoveState);
        hands.IsCalledAway("Container", 1.5f, Handyman.End.Loss);
        hands.IsCalledAway("Container", 1.5f, Handyman.End.Teleport);

        hands.GoTo("Seat", 0.9f);
        Press(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState);
        game.Run(2);
        Assert.True(PlayedGame.IsRead("Get up"), "Nothing tells the player how to get up.");
        // Sideways the player only changes the pose. Another key makes him smoke, after which he sits as before.
        var poses = new List<string?> { Player.CurrentInteractTransitionPath };
        foreach (var key in new[] { Key.D, Key.E })
        {
            game.Click(key);
            game.Run(0.5);
            poses.Add(Player.CurrentInteractTransitionPath);
        }
        Assert.Equal(3, poses.Distinct().Count());
        // The smoking ends by itself and leads back to the pose reached with D, not to the first
        // one. A then undoes D.
        game.RestUntil(() => Player.CurrentInteractTransitionPath == poses[1]);
        game.Click(Key.A);
        // Checked without waiting: the pose has to change within the click itself.
        Assert.Equal(poses[0], Player.CurrentInteractTransitionPath);
        hands.Hold(Key.W, static () => Player.FsmComp.CurrentState is MoveState);
        game.RestUntil(static () => !PlayedGame.IsRead("Get up"));

        // The tip ends with the scene as well.
        const int room = 2;
        // The player still stands at the seat, so F makes him sit down again and the tip is
        // showing when the scene changes.
        Press(static () => PlayedGame.IsRead("Get up"));
        server.Send(room);
        // The player may be missing while the scene changes, hence Alive. The control panel has to
        // be there too, so that the tip is looked for in a finished scene.
        game.RestUntil(static () => SceneManager.MainSceneCfgId == room && Player.Alive()?.FsmComp.CurrentState is MoveState
            && UIManager.TryGetPanel<Veyra.Play.Controls.ControlPanel>(PanelEnum.Control, out _));
        Assert.False(PlayedGame.IsRead("Get up"), "The tip comes along into the next scene.");

        // The next game can begin while the result of the last one is still shown, and isn't ended with it.
        void ShakeAgain()
        {
            // Starts the games by event, without a tree, so the state that goes with them is set
            // by hand here and set back at the end.
            Player.FsmComp.ChangeState<NewInteractState>();
            Shake();
            // A key pressed before the input mode has changed wouldn't reach the game.
            game.RestUntil(static () => InputManager.CurrentModeNames.Contains("QTEMode"));
            game.Click(Key.F);
            Assert.True(PlayedGame.IsSeen("gp-gatherResultLevel"));
            Shake();
            // Long enough for the first result to close. If that closed the second game too, its
            // line would be gone now.
            game.Run(0.9);
            Assert.True(PlayedGame.IsSeen("gp-gatherLine1"), "The second game ends with the first.");
            game.Click(Key.F);
            Assert.True(PlayedGame.IsSeen("gp-gatherResultLevel"), "The second game doesn't hear its key.");
            game.RestUntil(static () => !UIManager.TryGetPanel<GatherQtePanel>(PanelEnum.GatherQte, out _));
            Player.FsmComp.ChangeState<MoveState>();

            static void Shake() => EventManager.SendEvent(InteractionEvents.GatherBegins, new GatherGame(1.3f, static _ => { }));
        }

        void Press(Func<bool> until)
        {
            // F does nothing useful until an object is offered, so a hint must be visible first.
            game.RestUntil(static () => PlayedGame.IsSeen("btn-hint") || PlayedGame.IsSeen("btn-itemHint"));
            game.Run(0.3);
            game.Click(Key.F);
            game.RestUntil(until, static () => $"F leads to the state {Player.FsmComp.CurrentState} at {Player.Transform.Position}.");
        }
    }

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// <summary>Items that have fallen out of the crate.</summary>
    static IEnumerable<NetObject> Scattered =>
        NetObjectManager.Objects.Values.Where(static thing => thing.Alive()?.Get<ScatteredFind>() != null);

    /// <summary>
    /// Adds up the amounts of items with ids from 201 to 299. Pears are among them, so the crate is
    /// checked before the tree is shaken.
    /// </summary>
    static int Finds => Bag.Items.Values.Where(static item => item.CfgId is > 200 and < 300).Sum(static item => item.Amount);

    static double Health => DataManager.Player!.GASData!
        .Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT]
        .CurrentValue;
}
