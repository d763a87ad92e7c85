using Veyra.Config;

namespace Veyra.Play.Shops;

/// Something that a shop sells, and its place there, by which it is bought.
public sealed record ShopGoodData(int GoodIndex, ShopGood ShopGoodCfg);
