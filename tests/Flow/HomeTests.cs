/*
 * Plays one long session in a home: it starts a server and a game, then uses furniture, a
 * shopkeeper, a lift and a telescope in turn. Handyman brings the player to an object, the local
 * Take accepts the object's offer, and a wait on the interface, the bag or the player's state
 * shows that the use has worked. The order matters, because the steps share one player, one bag
 * and static game state: a screen left open or a player who can't walk would spoil the next step.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Play.Activities;

namespace FlowTests;

public class HomeTests
{
    /// <summary>
    /// Birdhouse and Painting are item ids for looking into the bag; Opened is the flag that a used
    /// door, television, radio or lamp must show.
    /// </summary>
    const int Opened = Veyra.Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED, Birdhouse = 261, Painting = 271;

    static PlayerController Player => PlayerManager.Controller!;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// <summary>Uses everything in "Home and Garden" once by its keys. Afterwards the player must be able to walk each time.</summary>
    [Fact]
    public void Everything_in_a_home_can_be_used()
    {
        using var server = new NearServer();
        // The address is set before the game is created, so that the game finds this server when
        // it logs in.
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        var hands = new Handyman(game, server);

        Take(hands.GoTo("NoticeBoard", 1));
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-description"));
        game.Click(Key.Escape);
        game.RestUntil(static () => !PlayedGame.IsSeen("txtpro-description"));
        Take(hands.GoTo("CapsuleMachine", 0.9f));
        game.RestUntil(static () => CameraManager.CurrentMode == CameraMode.Fixed);
        // Taken before the purchase, as the wait below compares with them. Amounts are summed
        // because a new item may join a stack that is already in the bag, which would leave the
        // number of entries unchanged.
        var (money, things) = (MoneyManager.GetMoneyInt(), Bag.Items.Values.Sum(static item => item.Amount));
        game.Click(Key.F);
        // The button stays down until the item has arrived and the money has gone down; the
        // release follows as a separate event.
        Press(InputKind.PointerDown);
        game.RestUntil(() => Bag.Items.Values.Sum(static item => item.Amount) == things + 1 && MoneyManager.GetMoneyInt() < money);
        Press(InputKind.PointerUp);
        game.Click(Key.Escape);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);

        hands.IsCalledAway("CapsuleMachine", 0.9f, Handyman.End.Death);

        foreach (var (kind, before) in new[] { ("ShopDoor", 1.2f), ("Television", 1f), ("Radio", 0.9f), ("FloorLamp", 0.8f) })
        {
            var thing = hands.GoTo(kind, before);
            Take(thing);
            game.RestUntil(() => thing.HasFlag(Opened), () => $"{kind} doesn't change.");
        }

        // A radio that is switched on also offers to change the station.
        var radio = hands.GoTo("Radio", 0.9f);
        game.Run(0.3);
        // Take would accept the radio's first offer, which needn't be the one for the stations, so
        // this offer is picked by its type.
        Player.PlayerNewInteractComp.Take(Player.PlayerNewInteractComp.Offers.First(offer =>
            offer.Thing == radio && offer.Command?.interactType == Veyra.Config.ConfigEnum.InteractType.Special));
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-channel"));
        Assert.Same(radio.Get<InteractRadio>(), Veyra.Play.Driving.Radio.RadioWheelPanel.Radio);
        game.Click(Key.Escape);
        game.RestUntil(static () => !PlayedGame.IsSeen("txtpro-channel"));

        Take(hands.GoTo("OrderStand", 1));
        game.RestUntil(static () => MuiPadTool.IsOpen);
        game.Click(Key.Escape);
        game.RestUntil(static () => MuiPadTool.IsAway);

        var bed = hands.GoTo("Bed", 0.7f);
        Take(bed);
        game.RestUntil(static () => Player.FsmComp.CurrentState is AnimationSynchInteractState);
        game.Run(4);
        // The bed is left with the walking key instead of Escape; the key stays down until the
        // player is back in MoveState.
        hands.Hold(Key.W, static () => Player.FsmComp.CurrentState is MoveState);

        server.Give(205, 2);
        server.Give(207, 4);
        server.Give(Painting, 1);
        Take(hands.GoTo("Workbench", 1.1f));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-factureSlot"));
        game.Run(0.5);
        // The second recipe is the birdhouse.
        game.RestUntil(() => Slots().Count() > 1);
        // Slots walks the interface anew at this call, so index 1 is the second slot shown now.
        // The handler is called directly, without a pointer.
        Slots().ElementAt(1).onClick!();
        game.Run(0.5);
        Assert.True(game.Press("btn-firstLevelButton"));
        game.RestUntil(static () => Bag.GetItemAmount(Birdhouse) == 1 && Player.FsmComp.CurrentState is MoveState);
        // The server gave 2 of item 205 and 4 of item 207. One birdhouse uses 2 of each, which
        // leaves 0 and 2.
        Assert.Equal((0, 2), (Bag.GetItemAmount(205), Bag.GetItemAmount(207)));

        Take(hands.GoTo("Scales", 1));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-unlock"));
        game.Run(0.5);
        Assert.True(game.Press("btn-unlock"));
        // The existence of the attribute marks the painting as appraised, whatever its value. The
        // item can't be missing here, as it was given before the workbench was used.
        game.RestUntil(static () => Bag.GetItemByCfgId(Painting)!.AttributeDict
            .ContainsKey(Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED));
        Assert.False(PlayedGame.IsSeen("btn-unlock"), "The painting can be appraised again.");
        game.Click(Key.Escape);
        game.RestUntil(static () => !PlayedGame.IsSeen("txtpro-item"));

        // The shopkeeper answers two questions.
        var marta = MonsterManager.MonsterMap.Values.First(static npc => npc.NpcCreatorCfg?.name == "Marta");
        // The two minus signs cancel out: the player is put 1.2 m in front of her, along her own
        // forward direction.
        hands.Put(marta.Transform.Position - marta.Transform.Forward * -1.2f);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        // A player who turns his back on her can only address her if she is the goal of a mission.
        var people = Player.InteractCompNew.PlayerInteractWithNpcComp;
        // The direction runs from her to the player, so he looks away from her. The next wait
        // makes sure that she has lost his aim; otherwise the later one could succeed without the
        // goal.
        Player.Motor.SetRotation(Angles.Looking(Player.Transform.Position - marta.Transform.Position, Vector3.UnitY), true);
        game.RestUntil(() => people.AimedInteractNpc == null);
        PlayerManager.IsGoal = entity => entity == marta.NetId;
        game.RestUntil(() => people.AimedInteractNpc == marta);
        // IsGoal is static and would keep the test's rule for the steps that follow, so the game's
        // own rule is put back.
        PlayerManager.IsGoal = MapManager.IsGoal;
        DialogueManager.Begin(marta, DialogueManager.TalkOf(marta)!).Forget();
        for (var question = 0; question < 2; question++)
        {
            game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"),
                () => $"Question {question} isn't offered; talking: {DialogueManager.IsTalking}, {Describe()}");
            game.Run(0.3);
            game.Click(Key.F);
            game.Run(1);
            // A choice must lead to an answer and leave the talk open, also for the second
            // question.
            Assert.True(DialogueManager.IsTalking, $"Question {question} has ended the talk; {Describe()}");
            game.Click(Key.Space);
        }
        game.ClickUntil(static () => !DialogueManager.IsTalking, Key.Escape);
        Assert.False(UIManager.TryGetPanel<UIPanel>(PanelEnum.PhoneDesktop, out _), "Escape has also opened the phone.");
        DialogueManager.Begin(marta, DialogueManager.TalkOf(marta)!).Forget();
        hands.Hold(Key.W, static () => !DialogueManager.IsTalking);

        // Take the lift to the roof and look through the telescope.
        var scales = server.Find("Scales").Place;
        // The scales serve as a landmark of the home: the row whose cabin is nearest to them is
        // the lift of this building.
        var lift = Veyra.Config.ConfigLoader.ClientTpMap.Values.MinBy(row => Vector3.Distance(row.prefabPosition, scales))!;
        // The player stands in a corner of the cabin, from where the straight way up leads through walls.
        server.Teleport(lift.prefabPosition + Vector3.Transform(new Vector3(-0.5f, 0.1f, -0.4f), Angles.ToRotation(lift.prefabRotation)));
        game.RestUntil(() => Vector3.Distance(Player.Transform.Position, lift.tpPosition) < 1.5f && !ClientTpManager.IsTeleporting);
        game.Run(1);
        // The wait above accepts 1.5 m in any direction, which could hide a wrong height. After a
        // second in which he could fall, his height must be within 0.3 m of the target.
        Assert.InRange(Player.Transform.Position.Y, lift.tpPosition.Y - 0.3f, lift.tpPosition.Y + 0.3f);
        Take(hands.GoTo("Telescope", 0.9f));
        game.RestUntil(static () => CameraManager.CurrentMode == CameraMode.Fixed);
        game.Run(0.5);
        // Both conditions are needed, since the player's state and the camera are separate and
        // either could lag behind the other.
        game.ClickUntil(static () => Player.FsmComp.CurrentState is MoveState
            && CameraManager.CurrentMode == CameraMode.ThirdPerson, Key.Escape);

        string Describe() => $"the player's state is {Player.FsmComp.CurrentState}, "
            + $"{Vector3.Distance(Player.Transform.Position, marta.Transform.Position)} m from the shopkeeper.";

        IEnumerable<MButton> Slots() => Engine.Interface.Roots.Shown.SelectMany(static root => root.Walk()).OfType<MButton>()
            .Where(static button => button.Name == "btn-factureSlot");

        // Accepts the first offer of this object without a key. First throws if the object offers
        // nothing, so the player must already stand where it can be used.
        void Take(NetObject thing)
        {
            game.Run(0.3);
            Player.PlayerNewInteractComp.Take(Player.PlayerNewInteractComp.Offers.First(offer => offer.Thing == thing));
        }

        // Feeds one half of a click, so that the caller decides how long the button is held.
        static void Press(InputKind kind) => Devices.Feed(new InputEvent(kind, (int)MouseButton.Left));
    }
}
