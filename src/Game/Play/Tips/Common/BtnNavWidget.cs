namespace Veyra.Play.Tips;

/// <summary>A tab. The owner of the row keeps exactly one tab selected.</summary>
public sealed class BtnNavWidget : UIWidget<BtnNavWidgetView>
{
    /// <summary>The tab's index; -1 for the tab "all".</summary>
    public int Index { get; private set; }

    public void Init(int index, string name, Action<int>? onClick)
    {
        Index = index;
        View.NavLabelPro.value = name;
        View.NavButton.onClick = () => onClick?.Invoke(Index);
    }

    public void SetSelected(bool selected) => View.NavButton.SetSelectedClass(selected);
}
