/*
 * Offers the rows of SellTabMap in a dropdown and passes the quality of the chosen row to the
 * action from Init.
 */
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Filters the player's items by quality. The options are rows of the table SellTab.</summary>
public sealed class SupplyStoreSellFilterWidget : UIWidget<SupplyStoreSellFilterWidgetView>
{
    Action<int>? onClick;

    public void Init(Action<int> onClick) => this.onClick = onClick;

    protected override Task OnCreate()
    {
        // Texts, colours and the change handler share this array, so an option's index leads to
        // its own row.
        var rows = ConfigLoader.SellTabMap.Values.ToArray();
        View.filterDropdown.SetOptionList([.. rows.Select(static row => row.text)], 0, "#筛选");
        View.filterDropdown.SetOptionColorList([.. rows.Select(static row => ColorEx.FromHex(row.color))]);
        View.filterDropdown.onChange += index => onClick?.Invoke(rows[index].quality);
        return Task.CompletedTask;
    }

    protected override void OnClear() => onClick = null;
}
