namespace Veyra.Play.Tips;

/// <summary>A dot that stands for one of several pages.</summary>
public sealed class ScrollPageWidget : UIWidget<ScrollPageWidgetView>
{
    public void Init(int index, Action<int> onSelect) => View.pageButton.onClick = () => onSelect(index);

    public void SetSelected(bool isSelected) => View.pageButton.SetSelectedClass(isSelected);
}
