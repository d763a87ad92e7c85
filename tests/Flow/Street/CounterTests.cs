/*
 * Sends the shared player to a market, where he buys one drink and sells one watch, and compares
 * cash and item counts before and after each trade. Open picks a line of the seller's dialogue and
 * waits for the goods; Leave closes the panel, so that the dialogue can be used again.
 * SharedGame.Play runs all this on the game's thread and brings the player home afterwards.
 */
using Engine.Input;
using Veyra.Config;

namespace FlowTests.Street;

/// <summary>Trades at the market near the place where players arrive.</summary>
public class CounterTests
{
    const int Market = 33, Soda = 221, Watch = 210;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    static long Cash => MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash);

    /// <summary>Uses only keys and buttons. Checks the server's data, not what the screen shows.</summary>
    [Fact]
    public void A_player_buys_a_drink_and_sells_a_watch() => SharedGame.Play((game, server) =>
    {
        // The wait is for exactly one watch, so the player must have none before. The sale below
        // takes it away again.
        server.Give(Watch);
        game.RestUntil(static () => Bag.GetItemAmount(Watch) == 1);
        var market = server.FindShop(Market);
        Assert.True(Vector3.Distance(market, PlayerManager.Controller!.Transform.Position) < 120,
            "There is no market near the place where players arrive.");
        server.Teleport(market);

        var cash = Cash;
        Open("I'd like to buy something");
        Assert.Equal(cash, Cash);
        // No good is clicked, so the purchase relies on the first one of this tab being chosen
        // when the panel opens.
        var drink = StoreManager.Shop.Data.OfTab(SupplyStoreConsumableWidget.ShopConsumableTab).First().ItemId;
        var drinks = Bag.GetItemAmount(drink);
        Assert.True(game.Press("btn-pruchase"));
        game.RestUntil(() => Cash < cash && Bag.Items.Count > 0 && !StoreManager.Shop.Op.IsBusy);
        Assert.Equal(drinks + 1, Bag.GetItemAmount(drink));
        Leave();

        var before = Cash;
        Open("I'd like to sell something");
        game.RestUntil(() => game.Press("btn-supplyStoreSlot"));
        game.RestUntil(() => game.Press("btn-sell"));
        game.RestUntil(() => Cash == before + 30_00 && Bag.GetItemAmount(Watch) == 0);
        Leave();
        Assert.True(InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled);

        void Open(string offer)
        {
            game.RestUntil(() => PlayedGame.Press("btn-hint", offer));
            game.RestUntil(static () => PlayedGame.IsSeen("btn-supplyStoreSlot"));
            game.Run(seconds: 0.5);
        }

        void Leave()
        {
            // Each key event gets a frame of its own, so that the game sees the key go down before
            // it goes up.
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)Key.Escape));
                game.Step();
            }
            game.RestUntil(static () => !UIManager.TryGetPanel<SupplyStorePanel>(PanelEnum.SupplyStore, out _) && !InputManager.IsOff);
        }
    });
}
