using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the price of the item in a compartment of the locker.</summary>
public sealed class LootLockerItemWidget : UIWidget<LootLockerItemWidgetView>
{
    /// <summary>Shows an item's price. Null for an empty compartment.</summary>
    public void Show(ItemProto? item)
    {
        RootElement!.Style.Opacity = 1;
        View.lootLockerItemWidget.SetClass("empty", item == null);
        View.itemPriceLabelPro.value = item == null ? "" : MuiUtil.GetMoneySimplifiedString(TouchGoldManager.ValueOf(item));
    }

    public void Put(System.Numerics.Vector2 place) => (RootElement!.Style.Left, RootElement.Style.Top) = (place.X, place.Y);

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Engine.Interface.Position.Absolute;
        RootElement.Style.Opacity = 0;
        return Task.CompletedTask;
    }
}
