using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One of a row of tabs. The owner holds exactly one of them selected.
public sealed class BtnNavWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.BtnNavWidget;

    public override Type ViewType => typeof(BtnNavWidgetView);

    /// -1 for the tab that stands for all.
    public int Index { get; private set; }

    BtnNavWidgetView View => (BtnNavWidgetView)_baseView!;

    public void Init(int index, string name, Action<int>? onClick)
    {
        Index = index;
        View.NavLabelPro.value = name;
        View.NavButton.onClick = () => onClick?.Invoke(Index);
    }

    public void SetSelected(bool selected) => View.NavButton.SetSelectedClass(selected);
}
