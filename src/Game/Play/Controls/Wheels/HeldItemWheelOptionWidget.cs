using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>A hand item in the ring of <see cref="HeldItemBagWheelWidget"/>.</summary>
public sealed class HeldItemWheelOptionWidget : UIWidget<HeldItemWheelOptionWidgetView>
{
    public void SetData(HoldData? data, int count)
    {
        if (data?.NormalItem is not { } item)
        {
            SetEmptyStyle();
            return;
        }
        Show(isEmpty: false);
        View.currentLabelPro.value = $"{count}";
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.PropId)).Forget();
    }

    public void SetEmptyStyle() => Show(isEmpty: true);

    void Show(bool isEmpty)
    {
        View.itemStateGroup.Style.Display = View.itemImage.Style.Display = isEmpty ? Display.None : Display.Flex;
        View.emptyLabel.Style.Display = isEmpty ? Display.Flex : Display.None;
    }
}
