/*
 * Fills the question popup with its text, button labels and callbacks each time `Show` of the base
 * class accepts a `PopupInfoConfirm`.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class PopUpConfirmWidget : PopUpWidget<PopupInfoConfirm>
{
    public override WidgetEnum Name => WidgetEnum.PopUpConfirmWidget;

    public override Type ViewType => typeof(PopUpConfirmWidgetView);

    public override void SetPopupInfo(PopupInfoConfirm info)
    {
        var view = (PopUpConfirmWidgetView)_baseView!;
        view.contentLabel.Text = info.content ?? "";
        // Only null brings the default label; any other text is taken as it is.
        view.confirmLabel.Text = info.confirmText ?? "#General_Agree";
        view.cancelLabel.Text = info.cancelText ?? "#General_Cancel";
        (view.confirmButton.onClick, view.cancelButton.onClick) = (info.okCallback, info.cancelCallback);
    }
}
