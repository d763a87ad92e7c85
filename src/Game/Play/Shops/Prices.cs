using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Converts prices between the tables and the texts for players.</summary>
public static class Prices
{
    /// <summary>Number of units per yuan. Prices and money are stored in hundredths, except for diamonds.</summary>
    const int Whole = 100;

    /// <summary>Formats a price. Decimals are only shown if there are any.</summary>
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
