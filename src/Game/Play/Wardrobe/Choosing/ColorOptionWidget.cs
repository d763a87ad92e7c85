using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A vehicle's paint with two colours, as an option in a list.</summary>
public sealed class ColorOptionWidget : UIWidget<ColorOptionWidgetView>
{
    Action<int>? selectedCallback;
    int index;

    /// <summary>Shows the colours. A colour with an invalid format isn't changed.</summary>
    public void Init(int index, VehicleColor row, Action<int> selectedCallback)
    {
        (this.index, this.selectedCallback) = (index, selectedCallback);
        var halves = row.color.Split(',');
        Paint(View.colorGroup, halves[0]);
        Paint(View.viceColorGroup, halves[^1]);

        static void Paint(Element half, string text)
        {
            if (Color.TryParse(text, out var color))
                half.Style.BackgroundColor = color;
        }
    }

    public void SetSelected(bool isSelected) => View.chooseButton.SetSelectedClass(isSelected);

    protected override Task OnCreate()
    {
        View.chooseButton.onClick = () => selectedCallback?.Invoke(index);
        return Task.CompletedTask;
    }
}
