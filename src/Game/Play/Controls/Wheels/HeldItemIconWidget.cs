using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Controls;

/// <summary>An item that the player can take into the hand, shown in the weapon wheel.</summary>
public sealed class HeldItemIconWidget : UIWidget<HeldItemIconWidgetView>
{
    const string Fist = "UI/Signs/hand.sign";

    /// <summary>Called with the item's index when the player presses it.</summary>
    public Action<int>? Chosen { get; set; }

    public int Index { get; private set; }

    /// <summary>Id of the item shown: 0 for bare hands, null while the widget is hidden.</summary>
    public int? Item { get; private set; }

    public bool IsSelected { get; private set; }

    public void Show(int index, int? item, int count, bool isSelected)
    {
        (Index, Item, IsSelected) = (index, item, isSelected);
        RootElement!.IsShown = item != null;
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
