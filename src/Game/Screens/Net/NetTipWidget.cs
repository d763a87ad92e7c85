/*
 * Shows one failed request as an error number and a line of details. `SetNetErrorInfo` only writes
 * to two observed values; the listeners bound in `OnCreate` carry them into the labels.
 */
using Veyra.Framework.Lib;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class NetTipWidget : UIWidget
{
    readonly MUint32 _title = new();
    readonly MString _content = new();

    public override WidgetEnum Name => WidgetEnum.NetTipWidget;

    public override Type ViewType => typeof(NetTipWidgetView);

    public void SetNetErrorInfo(NetTipInfo info)
    {
        _title.Value = info.title;
        // Module 3, command 12 and the content "busy" give `3 / 12 / busy`.
        _content.Value = $"{info.module} / {info.cmd} / {info.content}";
    }

    protected override Task OnCreate()
    {
        var view = (NetTipWidgetView)_baseView!;
        view.titleLabel.Text = "Error 0";
        _title.BindListener(title => view.titleLabel.Text = $"Error {title}");
        _content.BindListener(content => view.resultLabel.Text = content);
        return Task.CompletedTask;
    }
}
