using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// The price of what stands in a compartment.
public sealed class LootLockerItemWidget : UIWidget<LootLockerItemWidgetView>
{
    /// Null for an empty one.
    public void Show(ItemProto? item, System.Numerics.Vector2 place)
    {
        RootElement!.Style.Opacity = 1;
        (RootElement.Style.Left, RootElement.Style.Top) = (place.X, place.Y);
        View.lootLockerItemWidget.SetClass("empty", item == null);
        View.itemPriceLabelPro.value = item == null ? "" : MuiUtil.GetMoneySimplifiedString(TouchGoldManager.ValueOf(item));
    }

    protected override Task OnCreate()
    {
        RootElement!.Style.Position = Engine.Interface.Position.Absolute;
        RootElement.Style.Opacity = 0;
        return Task.CompletedTask;
    }
}
