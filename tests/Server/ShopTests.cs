/*
 * Buys, unlocks and wears clothes and hair colours on a running server, and checks what the player
 * owns, wears and has left. Arrive brings each player to the same start: a shirt, 550 yuan and two
 * lemonades. After an order, the tests look at the answer, at the news that the server sends by
 * itself, and at the data that EnterCity returns. The last also shows, after a restart, what was
 * really stored.
 */
using Veyra.Protocol;
using Veyra.Server;
using static ServerTests.Cloakroom;

namespace ServerTests;

/// <summary>
/// Money is counted in hundredths of a yuan, so 550_00 is 550 yuan. Lists of worn clothes alternate
/// between slot and item: Top, Jacket means a jacket in the top slot. Lists of owned clothes hold
/// only items.
/// </summary>
public sealed class ShopTests : IDisposable
{
    readonly ServerOptions options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
        { GamePort = 0, WebPort = 0 }.WithClothes();

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// The player has 550 yuan and two lemonades, and orders a good <paramref name="times"/> times at once. Checks the error code, then her
    /// money, lemonades and clothes, both in the server's messages and after a restart.
    /// </summary>
    [Theory]
    [InlineData(Outfitters, 0, 1, 0, 0, 2, new[] { Top, Jacket }, new[] { Shirt, Jacket })]
    [InlineData(Outfitters, 0, 2, 0, 0, 2, new[] { Top, Jacket }, new[] { Shirt, Jacket })]
    [InlineData(Outfitters, 1, 1, 7, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    [InlineData(Outfitters, 2, 1, 30, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    [InlineData(Outfitters, 3, 1, 0, 530_00, 0, new[] { Hat, Medal, Top, Shirt }, new[] { Shirt, Medal })]
    [InlineData(Outfitters, 4, 1, 12, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    [InlineData(Outfitters, -1, 1, 12, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    [InlineData(7, 0, 1, 12, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    [InlineData(Salon, 0, 2, 0, 530_00, 2, new[] { Top, Shirt, HairColor, Red }, new[] { Shirt })]
    [InlineData(Salon, 1, 1, 9, 550_00, 2, new[] { Top, Shirt }, new[] { Shirt })]
    public async Task A_paid_purchase_is_owned_and_worn(
        int shop, int index, int times, int refusal, int money, int lemonades, int[] worn, int[] owned)
    {
        ulong role;
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            role = await Arrive(ada);
            // All orders are sent before any answer is awaited. Ordering the same good twice must
            // succeed twice but cost once: two orders of the salon's first colour take 550 yuan
            // down to 530, not 510.
            var answers = await Task.WhenAll(Enumerable.Range(0, times)
                .Select(_ => ada.AskRaw(SceneCmd.PurchaseGoodGlobal, Order(shop, index))));
            // An error carries its code in element 1 of the body. A success is compared as code 0.
            foreach (var (kind, body) in answers)
                Assert.Equal((refusal == 0 ? MessageKind.Reply : MessageKind.Error, refusal),
                    (kind, kind == MessageKind.Error ? body[1] : 0));
            if (refusal == 0)
            {
                // Arrive has already taken the news about the gift, so the next one belongs to the
                // purchase.
                var news = await ada.Next(SceneCmd.UpdateUserData);
                Assert.Equal(money, news.WalletInfo!.MoneyList[0].Quantity);
                // News mention only what changed: a salon purchase leaves out the wardrobe, and
                // the bag appears only if lemonades were spent.
                Assert.Equal(shop == Salon ? null : owned, news.ClothingBackpackInfo?.OwnedClothingItems);
                Assert.Equal(lemonades == 2, news.BackpackInfo == null);
            }
            // Entering again returns the complete data, so refused orders are checked here too,
            // although they skip the news.
            Check(await ada.EnterCity(role));
        }
        await using (var server = await GameServer.Start(options))
        {
            using var ada = await Player.Login(server, "ada");
            Check(await ada.EnterCity(role));
        }

        void Check(EnterSceneRes scene)
        {
            Assert.Equal(money, scene.UserData!.WalletInfo!.MoneyList[0].Quantity);
            // The sum doesn't depend on how the lemonades are spread over cells; an empty cell
            // counts as 0.
            Assert.Equal(lemonades, scene.UserData.BackpackInfo!.BackCellList.Sum(static cell => cell.ItemInfo?.Item?.Quantity ?? 0));
            Assert.Equal(owned, scene.UserData.ClothingBackpackInfo!.OwnedClothingItems);
            Assert.Equal(worn, scene.SelfInfo!.BaseInfo!.PartList.SelectMany(static part => new[] { part.PartId, part.ItemId }));
        }
    }

    /// <summary>The player has paid once others see her new clothes. Ordering the same again on a new connection costs nothing.</summary>
    [Fact]
    public async Task A_purchase_repeated_after_a_lost_answer_is_free()
    {
        await using var server = await GameServer.Start(options);
        using var bo = await Player.Login(server, "bo");
        await bo.EnterCity(await bo.Create("Bo"));
        ulong role;
        using (var ada = await Player.Login(server, "ada"))
        {
            role = await Arrive(ada);
            // The answer is dropped, and the connection closes at the end of this block. Waiting
            // for Bo to see the jacket makes sure that the purchase has gone through by then.
            _ = ada.AskRaw(SceneCmd.PurchaseGoodGlobal, Order(Outfitters, 0));
            await bo.Wait(static frame => frame.Players.Exists(static player =>
                player.BaseInfo?.PartList.Any(static part => part.ItemId == Jacket) == true));
        }
        using var again = await Player.Login(server, "ada");
        await again.EnterCity(role);
        await again.Ask(SceneCmd.PurchaseGoodGlobal, Order(Outfitters, 0));
        // The first order took all 550 yuan, so a second charge could not have been paid, and Ask
        // would not have got its reply.
        Assert.Equal(0, (await again.EnterCity(role)).UserData!.WalletInfo!.MoneyList[0].Quantity);
    }

    /// <summary>The colour is unlocked once with items; after that, it is sold for money.</summary>
    [Fact]
    public async Task A_hair_colour_is_unlocked_once_for_two_lemonades()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await Arrive(ada);
        // The first round pays with the lemonades, so its news includes the bag. The second finds
        // the colour unlocked already: the news still lists it, but the bag is left out because
        // nothing was taken.
        for (var times = 0; times < 2; times++)
        {
            ada.Tell(SceneCmd.UnlockSalonItme, new UnlockSalonItmeReq { ShopId = Salon, GoodIndex = 1 });
            var news = await ada.Next(SceneCmd.UpdateUserData);
            Assert.Equal([Blue], news.SalonStoreUnlockedInfo!.UnlockedItems);
            Assert.Equal(times == 0, news.BackpackInfo != null);
        }
        // While locked, this good is refused with code 9. Now the order succeeds and costs 20
        // yuan, from 550 to 530.
        await ada.Ask(SceneCmd.PurchaseGoodGlobal, Order(Salon, 1));
        var scene = await ada.EnterCity(role);
        Assert.Equal(530_00, scene.UserData!.WalletInfo!.MoneyList[0].Quantity);
        Assert.Contains(scene.SelfInfo!.BaseInfo!.PartList, static part => part.ItemId == Blue);
    }

    /// <summary>Puts on and takes off clothes. Free clothes count as the player's own, and some slots can't be empty.</summary>
    [Theory]
    [InlineData(Hood, 0, new[] { Hat, Hood, Top, Shirt })]
    [InlineData(Jacket, 30, new[] { Top, Shirt })]
    [InlineData(999, 30, new[] { Top, Shirt })]
    [InlineData(-Hat, 0, new[] { Top, Shirt })]
    [InlineData(-Top, 12, new[] { Top, Shirt })]
    public async Task The_wardrobe_offers_only_owned_and_free_clothes(int item, int refusal, int[] worn)
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        var role = await Arrive(ada);
        // A positive number is an item to put on, a negative one a slot to clear. Clearing the hat
        // slot succeeds although it is empty, while clearing the top slot is refused with code 12.
        var (kind, body) = item > 0 ? await ada.AskRaw(SceneCmd.WearClothing, new WearClothingReq { ItemId = item })
            : await ada.AskRaw(SceneCmd.UnwearClothing, new UnwearClothingReq { Part = -item });
        Assert.Equal((refusal == 0 ? MessageKind.Reply : MessageKind.Error, refusal), (kind, kind == MessageKind.Error ? body[1] : 0));
        // Entering again shows what the server has kept, so a refused change must leave the shirt
        // in place.
        Assert.Equal(worn,
            (await ada.EnterCity(role)).SelfInfo!.BaseInfo!.PartList.SelectMany(static part => new[] { part.PartId, part.ItemId }));
    }

    /// <summary>Logs in a player who wears a shirt and has collected the gift of the welcome letter.</summary>
    static async Task<ulong> Arrive(Player ada)
    {
        var role = await ada.Create("Ada");
        await ada.Ask(LogicCmd.AvatarEdit, new AvatarEditReq { EditType = EditAvatarType.Modify, Avatar = Wearing(role, (Top, Shirt)) });
        await ada.EnterCity(role);
        Assert.True((await ada.Ask(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = 1 })).Succ);
        // Takes the news about the gift out of the queue; otherwise a test that waits for the news
        // of a purchase would get this one.
        await ada.Next(SceneCmd.UpdateUserData);
        return role;
    }

    static PurchaseGoodGlobalReq Order(int shop, int index) =>
        new() { ShopId = shop, PurchaseList = { new PurchaseGoodItem { GoodIndex = index, PurchaseNum = 1 } } };
}
