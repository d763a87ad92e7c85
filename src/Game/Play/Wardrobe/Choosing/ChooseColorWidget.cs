/*
 * A swatch shows one paint and hands its list index and paint ID to the owner on a click; SetData
 * clears the mark, so call SetSelected after it.
 */
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A paint colour in a list.</summary>
public sealed class ChooseColorWidget : UIWidget<ChooseColorWidgetView>
{
    public void SetData(int index, PaintColor paint, Action<int, int> onChooseColor)
    {
        View.paintColorVector.Style.BackgroundTint = ColorEx.FromHex(paint.hex, paint.alpha);
        View.colorSelectedButton.onClick = () => onChooseColor(index, paint.id);
        SetSelected(false);
    }

    public void SetSelected(bool isSelected) => View.colorSelectedVector.IsShown = isSelected;
}
