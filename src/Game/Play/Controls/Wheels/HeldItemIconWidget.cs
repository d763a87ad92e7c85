using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Controls;

/// A thing for his hand.
public sealed class HeldItemIconWidget : UIWidget<HeldItemIconWidgetView>
{
    const string Fist = "UI/Signs/hand.sign";

    /// Gets the place of what he has pressed.
    public Action<int>? Chosen { get; set; }

    public int Index { get; private set; }

    /// The place before the first is that of bare hands. Otherwise an empty one isn't shown.
    public void Show(int index, HoldData? netData, bool isSelected)
    {
        Index = index;
        var item = netData?.NormalItem is { PropId: > 0, Quantity: > 0 } held ? held : null;
        RootElement!.Style.Display = index < 0 || item != null ? Display.Flex : Display.None;
        View.itemIconNumberLabelPro.value = item is { Quantity: > 1 } ? $"{item.Quantity}" : "";
        View.selectedCircleGroup.Style.Visibility = isSelected ? Visibility.Visible : Visibility.Hidden;
        MuiUtil.ShowPicture(View.heldItemIconImage,
            item == null ? Fist : ConfigLoader.ItemMap.GetValueOrDefault(item.PropId)?.icon).Forget();
    }

    protected override Task OnCreate()
    {
        RootElement!.On<PointerDownEvent>(e =>
        {
            e.Stop();
            Chosen?.Invoke(Index);
        });
        return Task.CompletedTask;
    }
}
