/*
 * Switches a place of the ring between an item's picture with its count and the empty label. Both
 * cases go through Show, so the two are never visible together.
 */
namespace Veyra.Play.Controls;

/// <summary>A hand item in the ring of <see cref="HeldItemBagWheelWidget"/>.</summary>
public sealed class HeldItemWheelOptionWidget : UIWidget<HeldItemWheelOptionWidgetView>
{
    public void SetData(HoldData? data, int count)
    {
        // Matches null data as well as data without a NormalItem; count is ignored in both cases.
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
        View.itemStateGroup.IsShown = View.itemImage.IsShown = !isEmpty;
        View.emptyLabel.IsShown = isEmpty;
    }
}
