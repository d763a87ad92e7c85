using Veyra.Config;

namespace Veyra.Server.World;

/// <summary>
/// An article of a shop. Its costs are money first, followed by items to hand over. Part is null unless the article is clothing or a
/// haircut.
/// </summary>
sealed record Good(ShopGood Row, int Item, Config.AvatarPart? Part, Cost[] Costs)
{
    /// <summary>Size of a pack. Except for money, things are still sold one by one.</summary>
    internal int Amount => Math.Max(Row.itemNum, 1);

    /// <summary>Returns how many items the player gets for this number of pieces. Only money comes in whole packs.</summary>
    internal int Given(int pieces) => Item == ItemNumbers.Cash ? pieces * Amount : pieces;
}
