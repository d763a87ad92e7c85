/*
 * Fills the plainest popup, a text and one button, when `Show` of the base class is handed a
 * `PopupInfoResult`; a null callback clears the earlier one.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class PopUpResultWidget : PopUpWidget<PopupInfoResult>
{
    public override WidgetEnum Name => WidgetEnum.PopUpResultWidget;

    public override Type ViewType => typeof(PopUpResultWidgetView);

    public override void SetPopupInfo(PopupInfoResult info)
    {
        var view = (PopUpResultWidgetView)_baseView!;
        view.contentLabel.Text = info.content ?? "";
        view.okButton.onClick = info.okCallback;
    }
}
