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

    /// What it shows: 0 for bare hands, null while it is hidden.
    public int? Item { get; private set; }

    public bool IsSelected { get; private set; }

    public void Show(int index, int? item, int count, bool isSelected)
    {
        (Index, Item, IsSelected) = (index, item, isSelected);
        RootElement!.Style.Display = item == null ? Display.None : Display.Flex;
        View.itemIconNumberLabelPro.value = count > 1 ? $"{count}" : "";
        View.selectedCircleGroup.Style.Visibility = isSelected ? Visibility.Visible : Visibility.Hidden;
        if (item is { } shown)
            MuiUtil.ShowPicture(View.heldItemIconImage, shown == 0 ? Fist : MuiUtil.GetItemIcon(shown)).Forget();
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
