/*
 * Fills a popup that tells something under a title and has a single button. Null texts are shown
 * as empty, and the callback is replaced even by null, so that the last popup's cannot run again.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class PopUpResultTitleWidget : PopUpWidget<PopupInfoResultTitle>
{
    public override WidgetEnum Name => WidgetEnum.PopUpResultTitleWidget;

    public override Type ViewType => typeof(PopUpResultTitleWidgetView);

    public override void SetPopupInfo(PopupInfoResultTitle info)
    {
        var view = (PopUpResultTitleWidgetView)_baseView!;
        (view.titleLabel.Text, view.contentLabel.Text) = (info.title ?? "", info.content ?? "");
        view.okButton.onClick = info.okCallback;
    }
}
