/*
 * Turns the items of a run's settlement into entries of a scroll view. Fill sorts the items,
 * creates a widget for each, lets SetItemInfo write its texts and picture, and adds it to the
 * caller's widget list as well as to the view.
 */
using System.Globalization;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>An item that was won or lost in a loot run.</summary>
public sealed class GameResultItemWidget : UIWidget<GameResultItemWidgetView>
{
    /// <summary>Fills a list with items, the best first.</summary>
    internal static async Task Fill(MScrollView list, List<GameResultItemWidget> widgets, IEnumerable<ItemProto> items, Func<bool> isWanted)
    {
        // Entries without an item are dropped first, which is why the code below can use Item!.
        // Equal quality is decided by value, then by the lower id.
        foreach (var item in items.Where(static item => item.Item != null)
            .OrderByDescending(static item => MuiUtil.GetItemQuality(item.Item!.PropId))
            .ThenByDescending(TouchGoldManager.ValueOf).ThenBy(static item => item.Item!.PropId).ToArray())
        {
            // The caller may have lost interest during the wait, so isWanted is asked again after
            // each creation.
            if (await UIManager.CreateWidget<GameResultItemWidget>() is not { } made || !isWanted())
                return;
            made.SetItemInfo(item);
            widgets.Add(made);
            list.AddElement(made.RootElement!);
        }
    }

    public void SetItemInfo(ItemProto item)
    {
        var (id, amount) = (item.Item!.PropId, item.Item.Quantity);
        View.itemNameLabelPro.value = ConfigLoader.ItemBaseMap.GetValueOrDefault(id)?.displayName ?? "";
        View.itemPriceLabelPro.value = MuiUtil.GetMoneySimplifiedString(TouchGoldManager.ValueOf(item));
        View.weightLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{MuiUtil.GetItemWeight(id) * amount:0.0}");
        View.ammoCountLabelPro.value = amount > 1 ? $"x{amount}" : "";
        View.redeemUseGroup.IsShown = false;
        // Sets one rarity class and removes the others, so a quality of 3 leaves just rarity3; a
        // quality outside 1 to 7 leaves none.
        for (var i = 1; i <= 7; i++)
            View.gameResultItemButton.SetClass($"rarity{i}", i == MuiUtil.GetItemQuality(id));
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(id)).Forget();
    }
}
