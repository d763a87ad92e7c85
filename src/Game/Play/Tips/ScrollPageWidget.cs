namespace Veyra.Play.Tips;

/// A dot for one of several pages.
public sealed class ScrollPageWidget : UIWidget<ScrollPageWidgetView>
{
    public void Init(int index, Action<int> onSelect) => View.pageButton.onClick = () => onSelect(index);

    public void SetSelected(bool isSelected) => View.pageButton.SetSelectedClass(isSelected);
}
