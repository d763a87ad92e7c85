/*
 * Takes one new player through several purchases on a local server. Use teleports him to a thing
 * of the given kind, takes its offer, buys, checks the change in Cash and waits until he is free
 * again; PressAgain extends that for the gun wall. LookAtGoodsOnThePad buys nothing and checks
 * only the camera and the pad. The car dealer comes last, in the test itself. The steps share one
 * game and one wallet, so each must release the player before the next begins.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Config;

namespace FlowTests;

/// <summary>Buys from all kinds of sellers in the streets and in shops.</summary>
public class ShopThingTests
{
    const int Dealer = 13;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    static long Cash => MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash);

    [Fact]
    public void A_player_can_buy_from_machines_shelves_and_dealers()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        // Which guns are on the wall depends on chance, and some are expensive.
        server.Earn(20_000_00);
        // The player owns 500_00 before the 20_000_00 arrive. Later checks compare amounts of
        // Cash, so the payment must have come in first.
        game.RestUntil(static () => Cash == 20_500_00);

        Use("VendingMachine", "btn-buy", 5_00, leaves: false);
        Use("MarketShelf", "btn-curItem", 0, leaves: true);
        Assert.Contains(StoreManager.Shop.Data.ShopGoodList, static good => good.AllNum == 11);
        Use("GunWall", "btn-curWeapon", 0, leaves: true);
        Assert.Contains(Bag.Items.Values, static item => item is ItemWeapon);
        server.Hurt(50);
        // Without a button name, taking the offer is the whole purchase.
        Use("FirstAid", "", 30_00, leaves: false);

        LookAtGoodsOnThePad();

        server.Teleport(server.FindShop(Dealer));
        game.RestUntil(static () => PlayedGame.Press("btn-hint", "See the cars"));
        game.RestUntil(() => game.Press("btn-choose"));
        var before = Cash;
        game.RestUntil(() => PlayedGame.IsSeen("btn-confirm") && game.Press("btn-confirm"));
        game.Run(seconds: 1);
        // The first press of the button must not cost anything. The 800_00 go only during the wait
        // below, in which Agree answers the question.
        Assert.Equal(before, Cash);
        game.RestUntil(() => Agree() && Cash == before - 800_00 && StoreManager.Vehicle.Data.OwnVehicleProductIds.Count == 2);
        game.RestUntil(static () => !UIManager.TryGetPanel<VehicleStorePanel>(PanelEnum.VehicleStore, out _) && !InputManager.IsOff);

        // Expensive things are only sold after a question.
        static bool Agree()
        {
            if (PopupManager.IsAnyPopupShowing)
                PlayedGame.Press("btn-confirm", "Buy");
            // True even if no question is open, so that Agree can lead a polled condition and
            // answer in whichever frame the question appears.
            return true;
        }

        // Enter buys no second gun of the same kind, but another one.
        void PressAgain()
        {
            game.RestUntil(static () => PlayedGame.IsSeen("txt-tip"));
            var left = Cash;
            game.Click(Key.Enter);
            game.Run(seconds: 1);
            Assert.Equal(left, Cash);
            // The button was grey, so the first Enter marks it again.
            game.Click(Key.Right);
            game.Click(Key.Enter);
            game.Click(Key.Enter);
            game.RestUntil(() => Agree() && Cash < left, static () => "The next gun can't be bought.");
        }

        void LookAtGoodsOnThePad()
        {
            var (entity, place, turn) = server.Find("OrderStand");
            // The offset is turned with the stand, so the player arrives 1.3 along the stand's own
            // Z axis and 0.1 above its place, whichever way it faces. At turn 0 that is place +
            // (0, 0.1, 1.3).
            server.Teleport(place + Vector3.Transform(new Vector3(0, 0.1f, 1.3f), Angles.ToRotation(new Vector3(0, turn, 0))));
            var interaction = PlayerManager.Controller!.PlayerNewInteractComp;
            game.RestUntil(() => interaction.Offers.Any(offer => offer.Thing.NetId == entity), () => "The stand offers nothing.");
            interaction.Take(interaction.Offers.First(offer => offer.Thing.NetId == entity));
            // The pattern demands exactly one child under the node, and something inside that
            // child, so an empty holder doesn't count as a shown item.
            game.RestUntil(() => CameraManager.CurrentMode == CameraMode.DefaultStore
                && NetObjectManager.Objects[entity].Transform.Find("Chosen good") is { Children: [{ Children.Count: > 0 }] },
                () => "The stand shows no item.");
            // The camera must return when the player is teleported away.
            server.Teleport(place + new Vector3(0, 0.1f, 0.6f));
            game.RestUntil(() => CameraManager.CurrentMode == CameraMode.ThirdPerson && MuiPadTool.IsAway && !InputManager.IsOff,
                () => "The pad or its camera stays after the teleport.");
        }

        // A price of 0 means that the cost isn't known here, and any loss of cash counts as a
        // sale. With leaves, the button is only waited for, the purchase is made with keys, and
        // Escape closes the view.
        void Use(string kind, string button, long price, bool leaves)
        {
            var (entity, place, turn) = server.Find(kind);
            server.Teleport(place + Vector3.Transform(new Vector3(0, 0.1f, 1.3f), Angles.ToRotation(new Vector3(0, turn, 0))));
            var interaction = PlayerManager.Controller!.PlayerNewInteractComp;
            // The thing may be in reach already before the teleport.
            game.RestUntil(static () => InputManager.IsOff);
            game.RestUntil(() => !InputManager.IsOff && interaction.Offers.Any(offer => offer.Thing.NetId == entity),
                () => $"{kind} offers nothing.");
            // Read before the offer is taken, because taking it may already cost money, as at
            // FirstAid.
            var before = Cash;
            interaction.Take(interaction.Offers.First(offer => offer.Thing.NetId == entity));
            if (button != "")
                game.RestUntil(() => leaves ? PlayedGame.IsSeen(button) : game.Press(button), () => $"{kind} has no {button}.");
            // At a shelf the arrow keys choose a good, and Enter buys it. The first Enter only marks the button.
            if (leaves)
            {
                game.Run(seconds: 1);
                Assert.False(PlayedGame.IsPlayerSeen, $"The player, or a gun on his back, covers the {kind}.");
                game.Click(Key.Right);
                game.Click(Key.Left);
                game.Click(Key.Enter);
                Assert.Equal(before, Cash);
                game.Click(Key.Enter);
            }
            game.RestUntil(() => Agree() && (price > 0 ? Cash == before - price : Cash < before), () => $"{kind} hasn't sold anything.");
            // The second purchase needs the wall still open, so it comes before Escape.
            if (kind == "GunWall")
                PressAgain();
            if (leaves)
                game.Click(Key.Escape);
            // The next Use first waits for the input to go off. If it were still off from this
            // thing, that wait could end before the next teleport has begun.
            game.RestUntil(static () => !InputManager.IsOff && InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled
                && CameraManager.CurrentMode == CameraMode.ThirdPerson && PlayedGame.IsPlayerSeen,
                () => $"{kind} doesn't release the player.");
        }
    }
}
