/*
 * Fills the popup that has a title and two buttons, called by `Show` of the base class before the
 * widget becomes visible. Missing texts are emptied and both callbacks replaced, so that nothing
 * of the previous popup remains.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class PopUpConfirmTitleWidget : PopUpWidget<PopupInfoConfirmTitle>
{
    public override WidgetEnum Name => WidgetEnum.PopUpConfirmTitleWidget;

    public override Type ViewType => typeof(PopUpConfirmTitleWidgetView);

    public override void SetPopupInfo(PopupInfoConfirmTitle info)
    {
        var view = (PopUpConfirmTitleWidgetView)_baseView!;
        (view.titleLabel.Text, view.contentLabel.Text) = (info.title ?? "", info.content ?? "");
        (view.okButton.onClick, view.cancelButton.onClick) = (info.okCallback, info.cancelCallback);
    }
}
