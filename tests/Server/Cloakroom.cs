/*
 * Builds the small package folder that a test server reads, and the avatars that tests send to
 * change clothes. WithClothes writes one binary file per table through the helpers below it, then
 * a JSON file with the place of the store. The tables refer to each other by number: goods name a
 * shop, an item and costs, and items share their number with a piece of clothing. Records carry no
 * field names, so the order and width of every write is the format itself, and one missing byte
 * would shift all that follows.
 */
using System.Text;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Writes tables with a few clothes, shops and goods in the builder's format.</summary>
static class Cloakroom
{
    internal const int Top = 14, Hat = 13;

    /// <summary>Free clothes for women, for men and for all, and a piece that nobody can get.</summary>
    internal const int Shirt = 1, MansShirt = 2, Hood = 3, Crown = 4;

    /// <summary>Clothes and hair colours that the shops sell. An item has the same number as its piece of clothing.</summary>
    internal const int Jacket = 11, Coat = 12, MansJacket = 13, Medal = 14, Red = 15, Blue = 16;

    /// <summary>The convenience store.</summary>
    internal const int Market = 33;

    /// <summary>Food, which the store sells and buys back.</summary>
    internal const int Can = 221;

    /// <summary>An expensive item of the store.</summary>
    internal const int Crate = 222;

    /// <summary>Flag of food.</summary>
    internal const int Food = 7;

    internal const int Outfitters = 3, Salon = 4, HairColor = 23, Lemonade = 101;

    /// <summary>Money of a new player, in hundredths of a yuan.</summary>
    const int Everything = 550_00;

    /// <summary>Returns a piece of clothing for this slot that fits everyone.</summary>
    internal static int Anything(int slot) => 100 + slot;

    /// <summary>
    /// Must run before the server starts. The given options stay as they are; only the returned
    /// copy points to the new folder, which lies inside the data folder and so disappears together
    /// with it.
    /// </summary>
    internal static ServerOptions WithClothes(this ServerOptions options)
    {
        var folder = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        using (var parts = Open(folder, Veyra.Config.AvatarPart.GetFileName()))
        {
            Part(parts, Shirt, Top, gender: 2, isFree: true);
            Part(parts, MansShirt, Top, gender: 1, isFree: true);
            Part(parts, Hood, Hat, gender: 0, isFree: true);
            Part(parts, Crown, Hat, gender: 0, isFree: false);
            Part(parts, Jacket, Top, gender: 0, isFree: false);
            Part(parts, Coat, Top, gender: 0, isFree: false);
            Part(parts, MansJacket, Top, gender: 1, isFree: false);
            Part(parts, Medal, Hat, gender: 0, isFree: false);
            Part(parts, Red, HairColor, gender: 0, isFree: false);
            Part(parts, Blue, HairColor, gender: 0, isFree: false);
            // Gives each slot from 0 to 63 a free piece, numbered 100 to 163. Other pieces have to
            // keep out of that range.
            for (var slot = 0; slot < 64; slot++)
                Part(parts, Anything(slot), slot, gender: 0, isFree: true);
        }
        using (var slots = Open(folder, AvatarPartCfg.GetFileName()))
            foreach (var slot in new[] { Top, Hat })
            {
                slots.Write(slot);
                slots.Write(0);
                Text(slots, 0);
                Places(slots, 1);
                Text(slots, 0);
                Places(slots, 2);
                Text(slots, 0);
                slots.Write(0);
                slots.Write(slot == Hat);
            }
        // Crown is left out here and among the goods, and is not free either, which makes it
        // unobtainable.
        using (var items = Open(folder, Veyra.Config.Item.GetFileName()))
            foreach (var part in new[] { Shirt, Hood, Jacket, Coat, MansJacket, Medal, Red, Blue, Can, Crate })
            {
                items.Write(part);
                // Zeros for the 59 bytes of fields between the item's number and the number of its
                // piece of clothing, which is the same.
                items.Write(new byte[20 + 4 + 4 + 4 + 4 + 1 + 1 + 4 + 4 + 4 + 4 + 1 + 4]);
                items.Write(part);
            }
        using (var costs = Open(folder, Cost.GetFileName()))
        {
            // Cost 1 takes exactly the money of a new player, 55000, and cost 2 is 55001, just out
            // of reach. These two test both sides of the limit.
            Price(costs, 1, Everything);
            Price(costs, 2, Everything + 1);
            Price(costs, 3, 20_00);
            Price(costs, 4, 0, Lemonade, count: 2);
            Price(costs, 5, 1_50);
            Price(costs, 6, 200_00);
        }
        using (var shops = Open(folder, Shop.GetFileName()))
        {
            Store(shops, Outfitters, ConfigEnum.ShopType.ClothingStore);
            Store(shops, Salon, ConfigEnum.ShopType.SalonStore);
            Store(shops, Market, ConfigEnum.ShopType.ConvenienceStore, bought: Food, stock: 3);
        }
        using (var goods = Open(folder, ShopGood.GetFileName()))
        {
            Good(goods, Outfitters, Jacket, 1);
            Good(goods, Outfitters, Coat, 2);
            Good(goods, Outfitters, MansJacket, 3);
            Good(goods, Outfitters, Medal, 3, 4);
            Good(goods, Salon, Red, 3);
            Good(goods, Salon, Blue, 3, 4);
            Good(goods, Market, Can, 5);
            Good(goods, Market, Crate, 6);
        }
        // The shop is where players arrive.
        File.WriteAllText(Path.Combine(folder, "ShopPlaces.json"), $$"""[{ "Shop": {{Market}}, "X": -172.4, "Y": 0.4, "Z": -222 }]""");
        return options with { PackageFolder = folder };
    }

    /// <summary>
    /// PartId takes the slot and ItemId the piece, so (3, 103) puts piece 103 into slot 3. Without
    /// clothes the list stays empty.
    /// </summary>
    internal static Avatar Wearing(ulong role, params (int Slot, int Part)[] clothes)
    {
        var avatar = new Avatar { AvatarId = role };
        foreach (var (slot, part) in clothes)
            avatar.PartList.Add(new Veyra.Protocol.AvatarPart { PartId = slot, ItemId = part });
        return avatar;
    }

    static BinaryWriter Open(string folder, string name) => new(File.Create(Path.Combine(folder, name)), Encoding.UTF8);

    static void Part(BinaryWriter table, int id, int slot, int gender, bool isFree)
    {
        table.Write(id);
        Text(table, 0);
        table.Write(slot);
        table.Write(0);
        Text(table, 3);
        table.Write(gender);
        table.Write(isFree);
        Places(table, 3);
        Text(table, 2);
    }

    /// <summary>
    /// A cost is either money or a number of items, decided by whether a thing is given. Cost 4
    /// becomes the item kind with 101, 2 and money 0. Money is a long and fills 8 bytes, unlike the
    /// other numbers.
    /// </summary>
    static void Price(BinaryWriter table, int id, long money, int thing = 0, int count = 0)
    {
        table.Write(id);
        Text(table, 0);
        table.Write((int)(thing == 0 ? ConfigEnum.AnythingFlowType.Money : ConfigEnum.AnythingFlowType.Item));
        table.Write(thing);
        table.Write(count);
        table.Write(money);
    }

    /// <summary>Writes a shop that sells all of its goods and buys items with a flag.</summary>
    static void Store(BinaryWriter table, int id, ConfigEnum.ShopType kind, int bought = 0, int stock = 0)
    {
        foreach (var number in new[] { id, (int)kind, 1, id, 0, bought > 0 ? 1 : 0 })
            table.Write(number);
        // The record of a shop that buys is one number longer, as a 1 and the flag replace a
        // single 0. The market gets 1, 7, 0, 3, 0, 0, 0, and the outfitters get six zeros.
        foreach (var number in bought > 0 ? new[] { 1, bought, 0, stock, 0, 0, 0 } : [0, 0, stock, 0, 0, 0])
            table.Write(number);
        Places(table, 5);
        table.Write(0);
    }

    /// <summary>
    /// The costs are numbers from the cost table, not amounts. Their count goes first, as the list
    /// varies in length: Medal writes 2, 3, 4.
    /// </summary>
    static void Good(BinaryWriter table, int shop, int item, params int[] costs)
    {
        table.Write(item);
        table.Write(shop);
        table.Write(0L);
        table.Write(item);
        table.Write(new byte[12]);
        table.Write(costs.Length);
        Array.ForEach(costs, table.Write);
        table.Write(0);
        Text(table, 0);
        table.Write(false);
        Text(table, 2);
    }

    /// <summary>Writes one empty text, and <paramref name="more"/> others.</summary>
    static void Text(BinaryWriter table, int more)
    {
        // Runs once more than the argument says, so 0 gives one text and 3 gives four, or 16
        // bytes. Each length is a full 4-byte integer, unlike the variable-size prefix of
        // BinaryWriter's own string method.
        for (var i = 0; i <= more; i++)
            table.Write(0);
    }

    /// <summary>
    /// Each place takes 12 zero bytes, so the five of a shop fill 60.
    /// </summary>
    static void Places(BinaryWriter table, int count) => table.Write(new byte[count * 12]);
}
