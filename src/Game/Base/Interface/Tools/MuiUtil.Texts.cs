/*
 * Turns amounts of money and the configuration of items into texts, colours, icon paths and
 * numbers. The money methods group digits independently of the system's culture, and
 * GetMoneySimplifiedString falls back to them for smaller amounts. Weight, price and quality all
 * come from GetItemAttributeValue, while the quality methods replace numbers outside of their
 * range with a default.
 */
using System.Globalization;
using Veyra.Base.Authored;
using Veyra.Config;
using static Veyra.Config.ConfigConst.GameplayFlag;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Base.Interface;

/// <summary>Formats amounts of money, qualities and properties of items.</summary>
public static partial class MuiUtil
{
    const float Money100m = 100_000_000;

    /// <summary>
    /// Indexed by the number of the quality. 0 and 1 share a text.
    /// </summary>
    static readonly string[] qualityTexts = ["#COMMON", "#COMMON", "#UNCOMMON", "#RARE", "#EPIC", "#LEGENDARY"];

    public static string GetMoneyIntString(int money) => money.ToString("N0", CultureInfo.InvariantCulture);

    public static string GetMoneyIntString(long money) => money.ToString("N0", CultureInfo.InvariantCulture);

    public static string GetMoneyIntString(ulong money) => money.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>
    /// The cast cuts off the fraction, so 1234.9 becomes "1,234".
    /// </summary>
    public static string GetMoneyIntString(float money) => ((int)money).ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns a short form for amounts from a hundred million. Chinese texts use units of ten thousand, English ones use millions.
    /// </summary>
    public static string GetMoneySimplifiedString(float money)
    {
        // Because of the negation, NaN takes this branch too.
        if (!(money >= Money100m))
            return GetMoneyIntString(money);
        var (whole, rest) = Math.DivRem((long)money, 10_000);
        // Further digits are cut off, not rounded. 123,456,000 gives "12345.6", and 123,450,800
        // gives "12345.08", where D2 keeps the leading zero. The same amount in millions,
        // calculated below, is 123.45.
        var tenThousands = rest == 0 ? $"{whole}" : rest % 1000 == 0 ? $"{whole}.{rest / 1000}" : $"{whole}.{rest / 100:D2}";
        return Phrase.Of("{0}万", tenThousands, Math.Floor(money / 10_000d) / 100);
    }

    public static string GetQualityText(ItemQuality quality) => qualityTexts[(int)quality is >= 0 and <= 5 ? (int)quality : 0];

    /// <summary>
    /// Adding the number to Poor requires that the five colours after it follow the order of the
    /// qualities.
    /// </summary>
    public static Color GetQualityColor(ItemQuality quality) =>
        ColorEx.GetConfigColor((int)quality is >= 1 and <= 5 ? CfgColor.Poor + (int)quality : CfgColor.Poor);

    /// <summary>
    /// The configured colour needs both a row for the quality and an entry for the row's colour. If
    /// either is missing, the fixed order of colours decides.
    /// </summary>
    public static Color GetQualityColor(int quality) =>
        ConfigLoader.QualityColorMap.TryGetValue(quality, out var row)
        && ConfigBuilder.commonColor.TryGetValue((CfgColor)row.color, out var color)
            ? color
            : GetQualityColor((ItemQuality)quality);

    public static int GetItemQuality(int cfgId) => (int)GetItemAttributeValue(cfgId, GAS_ATTRIBUTE_ITEM_BASE_QUALITY);

    /// <summary>Returns the path of an item's icon, or null if it has none.</summary>
    public static string? GetItemIcon(int cfgId) =>
        FlagData.IconDB.GetValueOrDefault(ConfigLoader.ItemBaseMap.GetValueOrDefault(cfgId)?.iconAssetFlag ?? 0)
        ?? ConfigLoader.ItemMap.GetValueOrDefault(cfgId)?.icon;

    public static float GetItemWeight(int cfgId) => GetItemAttributeValue(cfgId, GAS_ATTRIBUTE_ITEM_BASE_WEIGHT);

    public static int GetItemPriceFromTable(int cfgId) => (int)GetItemAttributeValue(cfgId, GAS_ATTRIBUTE_ITEM_BASE_PRICE);

    /// <summary>Returns an attribute of an item, or 1 if the item doesn't have it.</summary>
    static float GetItemAttributeValue(int cfgId, int attributeFlag)
    {
        // Logs only items without an entry in the map, not a single missing attribute. The lookup
        // below runs in both cases.
        if (!ConfigLoader.ItemBaseAttributeMap.ContainsKey(cfgId))
            MLog.Error?.Log(LogModule.UI + "MuiUtil GetItemAttributeValue: Get item attribute [" + attributeFlag + "] of item [" + cfgId
                + "] failed");
        return (float)ItemAttributes.Of(ConfigLoader.ItemBaseAttributeMap, cfgId, attributeFlag);
    }
}
