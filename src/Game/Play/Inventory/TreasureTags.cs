using System.Globalization;
using Engine.Interface;
using Veyra.Config;
using static Veyra.Config.ConfigConst;

namespace Veyra.Play.Inventory;

/// <summary>Reads what appraisal has revealed about a found item, and shows it as tags.</summary>
static class TreasureTags
{
    internal static bool IsSealed(Item item) =>
        Has(item, FindRules.Sealed) && ValueOf(item, GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_APPRAISED) != 1;

    /// <summary>Returns the carats of a diamond; null for other items.</summary>
    internal static string? Carats(Item item) => Has(item, GameplayFlag.ITEM_TREASURE_TREASURE_DIAMONDS)
        ? ValueOf(item, GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_DIAMONDCARAT)?.ToString("F1", CultureInfo.InvariantCulture) : null;

    /// <summary>Replaces the tags in the group by those of the item.</summary>
    internal static async Task Show(Item item, Element group, List<LootTagWidget> shown)
    {
        MuiUtil.ClearWidgets(shown);
        group.Clear();
        group.IsShown = false;
        await UIManager.PreloadWidget<LootTagWidget>();
        // Another item may have been chosen while the widget was loading.
        if (shown.Count > 0 || group.Root == null)
            return;
        foreach (var (name, value, colour) in TagsOf(item))
        {
            if (UIManager.CreateWidgetSync<LootTagWidget>() is not { } tag)
                return;
            tag.SetItemInfo(name, value, colour);
            shown.Add(tag);
            group.IsShown = true;
            group.Add(tag.RootElement!);
        }
    }

    static IEnumerable<(string Name, string Value, string Colour)> TagsOf(Item item)
    {
        if (Has(item, GameplayFlag.ITEM_TREASURE_TREASURE_SNEAKERS)
            && ValueOf(item, GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNLIMITEDNUM) is { } number and > 0
            && ValueOf(item, GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNLIMITEDSIZE) is { } size and > 0)
        {
            yield return ("#编号", $"{(int)number} / {(int)size}", size == 1 ? "red" : number == 10 ? "pink" : "purple");
            if (SignerOf(item) is { } signer)
                yield return ("#签名", signer, "yellow");
        }
        if (Has(item, GameplayFlag.ITEM_TREASURE_TREASURE_ARTWORK)
            && ValueOf(item, GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_ARTWORKAUTHENTIC) is { } authentic)
            yield return authentic > 0.1 ? ("#真品", "", "red") : ("#赝品", "", "grey");
    }

    /// <summary>Returns the name of the person who signed the item; null if there is none.</summary>
    static string? SignerOf(Item item)
    {
        const int attribute = GameplayFlag.GAS_ATTRIBUTE_ITEM_TREASURE_SNEAKERSIGNER;
        return ValueOf(item, attribute) is { } signer
            ? ConfigLoader.TreasureAttrDisplayMap.GetValueOrDefault(attribute)?.attributeValueName.GetValueOrDefault((int)signer) : null;
    }

    static bool Has(Item item, int flag) => item.ItemBase?.itemFlags.Contains(flag) == true;

    static double? ValueOf(Item item, int attribute) =>
        item.AttributeDict.TryGetValue(attribute, out var value) ? value.CurrentValue : null;
}
