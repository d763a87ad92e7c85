/*
 * Checks that a fitting leaves no trace, by comparing a text of the player's state before and
 * after. The test first dresses the player and buys a jacket, then takes that text. For the
 * clothes shop and the hairdresser's chair it then opens the shop, tries something on and ends the
 * fitting in different ways. Open builds the shop around the player, and Close waits for the
 * panels to go before removing it, so the two must alternate.
 */
using Engine.Assets;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.World.Shops;
using AvatarPart = Veyra.Protocol.AvatarPart;

namespace FlowTests;

/// <summary>A clothes shop and a hairdresser's chair in the city of a real server.</summary>
public class FittingTests
{
    const int Jacket = 14125;

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// Everything that a fitting changes for a while: keys, cursor, camera, other players, the player's state and his clothes.
    /// </summary>
    static string State =>
        $"{InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled}, {CursorManager.CursorVisible}, {CameraManager.CurrentMode}, "
        + $"{PedManager.IsRootHidden}, {Player.FsmComp.CurrentState}, {Player.FsmComp.CanOccupyHandsState}, "
        + string.Join(' ', Worn);

    /// <summary>
    /// Sorted, so that comparisons depend on the items alone and not on their order in the map.
    /// </summary>
    static IEnumerable<int> Worn => Player.BodyPartsMap!.sourcePartList.Values.Order();

    [Fact]
    public void A_fitting_changes_nothing_but_what_was_bought()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        StreamingSceneManager.LongestWait = 1;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        var clothes = new Avatar { AvatarId = DataManager.Player!.BaseInfo!.RoleId };
        // The config supplies the body part for each item, so the list needs only item numbers.
        foreach (var part in new[] { 5106, 14111, 15101, 16101 })
            clothes.PartList.Add(new AvatarPart { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part });
        RoleManager.EditRole(clothes).Forget();
        // The edit above isn't awaited, so wait until exactly the four chosen parts are worn.
        game.RestUntil(static () => Worn.Count() == 4);

        var shop = Open(isChair: false);
        Assert.True(PlayedGame.Press("btn-clothingSlot", "Navy jacket"));
        game.Run(seconds: 1);
        Assert.True(game.Press("btn-confirm"));
        // The jacket must be both worn and owned, since wearing it alone could still be part of
        // the fitting.
        game.RestUntil(static () => Worn.Contains(Jacket) && StoreManager.ClothingBackpack.Data.OwnClothing.Contains(Jacket));
        Assert.Equal(320_00, MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash));
        Assert.True(game.Press("btn-back"));
        Close(shop);
        // The phone's wardrobe offers it from now on.
        UIManager.Open<OutfitChangePanel>().Forget();
        game.RestUntil(static () => PlayedGame.IsRead("Navy jacket"));
        game.Click(Key.Escape);
        game.RestUntil(static () => !IsOpen(PanelEnum.OutfitChange) && !InputManager.IsOff);
        // Taken after the purchase and with all panels closed, so the jacket belongs to the state
        // that every later fitting must restore.
        var before = State;

        // Each action only starts the ending. Close and the comparison after it wait for the
        // result.
        var ways = new (string Name, Action End)[]
        {
            ("button", () => Assert.True(game.Press("btn-back"))),
            ("Escape", () => Type(Key.Escape)),
            ("teleport", () => server.Teleport(Player.Transform.Position + Vector3.UnitX)),
            ("lost connection", () =>
            {
                server.Stop();
                // Wait for the loss first, otherwise the wait for a connection could succeed
                // before the outage was noticed.
                game.RestUntil(static () => !NetManager.IsConnected);
                server.StartAgain();
                game.RestUntil(static () => NetManager.IsConnected && !InputManager.CurrentModeNames.Contains(nameof(ReconnectMode)));
                game.Run(seconds: 2);
                Assert.True(IsOpen(PanelEnum.OutfitStore), "A short outage must leave the shop open.");
                Type(Key.Escape);
            }),
            ("death", server.Kill),
        };
        foreach (var isChair in new[] { false, true })
            // Losing the connection takes longest and works the same in both shops, so try it only once.
            foreach (var (name, end) in ways.Where(way => !isChair || way.Name != "lost connection"))
            {
                var place = Open(isChair);
                // The indices count from 0: the second category, then the third item in it.
                Click("btn-clothingNav", 1);
                Click("btn-clothingSlot", 2);
                // Proves that something is being tried on which isn't in the player's saved parts.
                // Otherwise an unchanged state at the end would mean nothing.
                Assert.NotEqual(Worn, DataManager.Player!.BaseInfo!.PartList.Values.Select(static part => part.ItemId).Order());
                end();
                Close(place);
                // Camera, keys and clothes needn't return in the same frame, so the state is
                // awaited instead of asserted once.
                game.RestUntil(() => State == before);
            }

        // Creates a shop around the player, and opens it as he would.
        Engine.SceneObject Open(bool isChair)
        {
            var where = server.FindShop(isChair ? 4 : 3);
            // Teleports only from more than 1.5 units away, so the player usually stays where the
            // last fitting ended.
            if (Vector3.Distance(Player.Transform.Position, where) > 1.5f)
                server.Teleport(where);
            // The server moves the player, so the game has to catch up before the shop is built at
            // his position.
            game.RestUntil(() => Vector3.Distance(Player.Transform.Position, where) < 1.5f && !InputManager.IsOff);
            var place = new Engine.SceneObject("place");
            place.Transform.Position = Player.Transform.Position;
            StorePlace shop = isChair ? place.Add<HairStoreChair>() : place.Add<OutfitStoreTrigger>();
            if (shop is OutfitStoreTrigger outfits)
                outfits.ShopId = 3;
            shop.PlayerTarget = shop.CameraTarget = place.Transform;
            // A trigger three units wide around the player, so he is already inside it and gets
            // the offer without walking.
            var around = place.Add<BoxCollider>();
            around.Size = new Vector3(3);
            around.IsTrigger = true;
            var offer = isChair ? "Change your looks" : "I'd like to buy something";
            // The key for the offer depends on the other offers there.
            game.RestUntil(() => PlayedGame.Press("btn-hint", offer));
            game.RestUntil(() => IsOpen(isChair ? PanelEnum.SalonStore : PanelEnum.OutfitStore) && PlayedGame.IsSeen("btn-clothingSlot"));
            game.Run(seconds: 1);
            Assert.False(Player.FsmComp.CanOccupyHandsState, "A gun in the hand would cover the clothes.");
            return place;
        }

        void Close(Engine.SceneObject place)
        {
            // The place is destroyed only when its panels are closed, and the next shop needs the
            // controls back.
            game.RestUntil(static () => !IsOpen(PanelEnum.OutfitStore) && !IsOpen(PanelEnum.SalonStore) && !IsOpen(PanelEnum.Cash));
            place.Destroy();
            game.RestUntil(static () => !InputManager.IsOff);
        }

        void Click(string button, int index)
        {
            // Calls the handler of the button directly, and throws if there are too few buttons of
            // that name.
            UIManager.RootView.Walk().OfType<MButton>().Where(found => found.Name == button).ElementAt(index).onClick!();
            game.Run(seconds: 1);
        }

        void Type(Key key)
        {
            // The key goes down and up in separate steps, so the game sees it held for one frame.
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)key));
                game.Step();
            }
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(panel, out _);
}
