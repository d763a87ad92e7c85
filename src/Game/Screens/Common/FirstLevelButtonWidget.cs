using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The main button of a page. Its owner writes the texts.
public sealed class FirstLevelButtonWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.FirstLevelButtonWidget;

    public override Type ViewType => typeof(FirstLevelButtonWidgetView);

    public FirstLevelButtonWidgetView View => (FirstLevelButtonWidgetView)_baseView!;

    public void Init(Action? onClick) => View.firstLevelButtonButton.onClick = onClick;
}
