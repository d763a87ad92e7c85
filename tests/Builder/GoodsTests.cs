using Content;
using Content.Recipes;

namespace BuilderTests;

public sealed class GoodsTests : IOutput, IDisposable
{
    const string Tables = """
        AvatarPart
        id,partType,playerReplaceable
        14,Top,false
        15,Bottom,true
        Shop
        id,shopType,randomPoolList,canSell
        5,VendingMachine,1 0|2 0,
        ShopGood
        id,itemId,costId,randomPoolId
        1,7,60|61,3
        2,9,62,1
        3,9,62,2
        Item
        id,avaterId,icon
        7,14,
        8,15,
        9,,apple
        10,,pear
        ItemBase
        id,unitAssetFlag,itemFlags,iconAssetFlag
        9,70,5|6,80
        ItemBaseAttribute
        id,GAS_ATTRIBUTE_ITEM_BASE_PRICE
        9,3
        AudioItem
        id,pickupSound
        9,Clink
        Cost
        id,costType,count,coinCount
        60,Money,,6000
        61,Item,1,
        62,Money,,500
        Gun
        id,defaultAppendixId
        10001,100011
        GunAppendix
        id,itemId
        100011,9
        GunFeature
        id,scatterCount
        10001,1
        AudioWeapon
        id,name
        10001,Pistol
        AudioWeaponRemote
        id,fireSound_Single
        10001,Bang
        Weapon
        id,itemId
        10001,9
        QuickActionSlot
        id,requiredFlags
        1,6|7
        """;

    readonly string content = Directory.CreateTempSubdirectory("goods").FullName;
    readonly List<string> faults = [];

    public void Dispose() => Directory.Delete(content, recursive: true);

    /// <summary>A designer's change in tables that depend on each other, and the expected fault with its row.</summary>
    [Theory]
    [InlineData("", "", null)]
    [InlineData("1,7,60|61", "1,70,60|61", "ShopGood(2): good 1 is the item 70, which is missing in Item")]
    [InlineData("2,9,62", "2,10,62", "ShopGood(3): good 2 is the item 10, which is missing in ItemBase")]
    [InlineData("9,,apple", "9,,", "ShopGood(3): good 2 is the item 9, which has no picture")]
    [InlineData("9,3", "8,3", "ShopGood(3): good 2 is the item 9, which is missing in ItemBaseAttribute")]
    [InlineData("9,Clink", "8,Clink", "ShopGood(3): good 2 is the item 9, which is missing in AudioItem")]
    [InlineData("9,3", "9,5", "ItemBaseAttribute(2): item 9 can be sold for its price or more")]
    [InlineData("1,7,60|61", "1,7,60|63", "ShopGood(2): good 1 costs '63', which is missing in Cost")]
    [InlineData("1,7,60|61", "1,7,61|60", "ShopGood(2): good 1 must list its price in money first, and then only items")]
    [InlineData("1,7,60|61", "1,7,60|61|61", "ShopGood(2): good 1 lists the same cost twice")]
    [InlineData("3,9,62", "3,9,60", "Shop(2): the goods of the vending machine 5 must all have the same costId")]
    [InlineData("2 0,", "4 0,", "Shop(2): shop 5 lacks goods: no row of ShopGood has the randomPoolId '4'")]
    [InlineData("VendingMachine,1 0|2 0,", "ConvenienceStore,,1", null)]
    [InlineData("VendingMachine,1 0|2 0,", "ConvenienceStore,,", "Shop(2): shop 5 lacks goods: no row of ShopGood has the randomPoolId ''")]
    [InlineData("Money,,6000", "Money,,0", "Cost(2): cost 60 isn't a valid price")]
    [InlineData("7,14,", "7,140,", "Item(2): item 7 is the part 140, which is missing in AvatarPart")]
    [InlineData("8,15,", "", "AvatarPart(3): part 15 can't be owned: it has no item")]
    [InlineData("15,Bottom,true", "15,Bottom,false", "AvatarPart(3): part 15 can't be obtained: it is neither free nor sold")]
    [InlineData("10001,Bang", "10002,Bang", "Gun(2): gun 10001 has no row 10001 in AudioWeaponRemote")]
    [InlineData("9,3", "", "Gun(2): gun 10001 has no row 9 in ItemBaseAttribute")]
    [InlineData("9,70", "9,1038141", null)]
    [InlineData("{\"id\":70}", "{\"id\":1038141}",
        "SO_PrefabDB.asset(0): the flag 1038141 already belongs to a thing in City/Interaction/ThingKind.cs")]
    [InlineData("9,70", "9,71",
        "ItemBase(2): item 9 has no model: its unitAssetFlag isn't in Config/AssetConfig/SO_PrefabDB.asset.json")]
    [InlineData("6,80", "6,81",
        "ItemBase(2): item 9 has no picture: its iconAssetFlag isn't in Config/AssetConfig/SO_IconDB.asset.json")]
    [InlineData("5|6", "5|7",
        "ItemBase(2): gun 10001 has no slot on the weapon wheel: no row of QuickActionSlot requires one of its itemFlags")]
    public void A_row_that_breaks_a_chain_of_tables_is_reported(string from, string to, string? fault)
    {
        var folder = Directory.CreateDirectory(Path.Combine(content, "Config/Tables")).FullName;
        var name = "";
        foreach (var line in Change(Tables).Split('\n'))
            if (line.Length > 0 && !line.Contains(','))
                name = line;
            else
                File.AppendAllText(Path.Combine(folder, $"{name}.csv"), line + "\n");
        var models = Directory.CreateDirectory(Path.Combine(content, "Config/AssetConfig")).FullName;
        File.WriteAllText(Path.Combine(models, "SO_PrefabDB.asset.json"), Change("""{"AllAssetData":[{"flag":{"id":70}}]}"""));
        File.WriteAllText(Path.Combine(models, "SO_IconDB.asset.json"), """{"AllAssetData":[{"flag":{"id":80}}]}""");
        new GoodsRecipe(content).Make(this);
        new GunRecipe(content).Make(this);
        if (fault == null)
            Assert.Empty(faults);
        else
            Assert.Contains(fault, faults);

        string Change(string text) => from == "" ? text : text.Replace(from, to);
    }

    [Fact]
    public void Shops_that_stand_nowhere_and_machines_that_sell_nothing_are_reported()
    {
        var folder = Directory.CreateDirectory(Path.Combine(content, "Config/Tables")).FullName;
        File.WriteAllText(Path.Combine(folder, "Shop.csv"), "id,shopType,tabs\n9,,\n33,,\n34,ConvenienceStore,\n50,,\n");
        File.WriteAllText(Path.Combine(folder, "ShopComp.csv"), "id,shopId\n7001,34\n7002,34\n7999,34\n");
        new ShopRecipe(content).Make(this);
        Assert.Collection(faults, machine => Assert.StartsWith("Shop(4): the thing of row 7001 ", machine),
            stand => Assert.StartsWith("ShopComp(4): row 7999 ", stand),
            shop => Assert.StartsWith("Shop(5): shop 50 ", shop));
    }

    void IOutput.Add(string address, string kind, ReadOnlySpan<byte> bytes) => Assert.Fail(address);

    void IOutput.Need(string address, string path, int line) => Assert.Fail(address);

    void IOutput.Fault(string path, int line, string text) => faults.Add($"{Path.GetFileNameWithoutExtension(path)}({line}): {text}");
}
