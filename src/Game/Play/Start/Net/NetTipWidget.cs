/*
 * Shows one failed request: SetNetErrorInfo writes two bound values, and the listeners bound in
 * OnCreate put them into the labels.
 */
namespace Veyra.Play.Start;

public sealed class NetTipWidget : UIWidget<NetTipWidgetView>
{
    readonly MUint32 title = new();
    readonly MString content = new();

    public void SetNetErrorInfo(NetTipInfo info)
    {
        // A text found for the code replaces the request's own content, which is only the
        // fallback.
        var known = NetManager.GetStringByServerErrorCode((int)info.title);
        title.Value = info.title;
        content.Value = known ?? info.content;
        // The error code is only shown if there is no text for players.
        View.titleLabel.IsShown = known == null;
    }

    protected override Task OnCreate()
    {
        View.titleLabel.Text = Phrase.Of("错误 {0}", 0);
        title.BindListener(title => View.titleLabel.Text = Phrase.Of("错误 {0}", title));
        content.BindListener(content => View.resultLabel.Text = content);
        return Task.CompletedTask;
    }
}
