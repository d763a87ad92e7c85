using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Shops;

/// What things cost, as the tables have it and as players read it.
public static class Prices
{
    /// Prices in the tables are hundredths, and so is all money of the player but diamonds.
    const int Whole = 100;

    /// Cents are only written where there are any.
    public static string Show(long hundredths) =>
        (hundredths / (decimal)Whole).ToString(hundredths % Whole == 0 ? "N0" : "N2", CultureInfo.InvariantCulture);

    public static string GetShopGoodSumCostNumString(int shopGoodId, int count) => Show(SumCost(shopGoodId, count));

    public static long GetShopGoodSumCostNum(int shopGoodId, int count) => SumCost(shopGoodId, count) / Whole;

    public static long GetWhole(long hundredths) => hundredths / Whole;

    public static int GetCostByCostId(int costId) => (int)(Amount(costId) / Whole);

    public static string GetMoneyByCostId(int costId) => Show(Amount(costId));

    static long SumCost(int shopGoodId, int count) => Amount(ConfigLoader.ShopGoodMap[shopGoodId].costId[0]) * count;

    static long Amount(int costId)
    {
        var cost = ConfigLoader.CostMap[costId];
        return cost.costType == ConfigEnum.AnythingFlowType.Money ? cost.coinCount : cost.count;
    }
}
