using Veyra.Config;

namespace Veyra.Server.World;

/// Something that a shop sells. What one piece costs is money first, and then things to hand over. A part is worn, not carried.
sealed record Good(ShopGood Row, int Item, Config.AvatarPart? Part, Cost[] Costs)
{
    /// In one pack. Things are sold singly all the same.
    internal int Amount => Math.Max(Row.itemNum, 1);

    /// For so many pieces. Only money comes in packs that nobody opens.
    internal int Given(int pieces) => Item == ItemNumbers.Cash ? pieces * Amount : pieces;
}
