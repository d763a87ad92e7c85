namespace Veyra.Play.Tips;

/// One of a row of tabs. The owner holds exactly one of them selected.
public sealed class BtnNavWidget : UIWidget<BtnNavWidgetView>
{
    /// -1 for the tab that stands for all.
    public int Index { get; private set; }

    public void Init(int index, string name, Action<int>? onClick)
    {
        Index = index;
        View.NavLabelPro.value = name;
        View.NavButton.onClick = () => onClick?.Invoke(Index);
    }

    public void SetSelected(bool selected) => View.NavButton.SetSelectedClass(selected);
}
