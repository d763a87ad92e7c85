/*
 * Puts a title and a back handler into its view through Init; the handler stays and runs at each
 * click, until Init replaces it.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The title of a page with the way back.
public sealed class PageTitleWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.PageTitleWidget;

    public override Type ViewType => typeof(PageTitleWidgetView);

    PageTitleWidgetView View => (PageTitleWidgetView)_baseView!;

    public void Init(string title, Action? backEvent)
    {
        View.conTitleLabel.Text = title;
        View.backButton.onClick = backEvent;
    }
}
