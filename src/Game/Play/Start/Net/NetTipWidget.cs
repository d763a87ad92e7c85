namespace Veyra.Play.Start;

public sealed class NetTipWidget : UIWidget<NetTipWidgetView>
{
    readonly MUint32 title = new();
    readonly MString content = new();

    public void SetNetErrorInfo(NetTipInfo info)
    {
        title.Value = info.title;
        content.Value = NetManager.GetStringByServerErrorCode((int)info.title) ?? info.content;
    }

    protected override Task OnCreate()
    {
        View.titleLabel.Text = Phrase.Of("错误 {0}", 0);
        title.BindListener(title => View.titleLabel.Text = Phrase.Of("错误 {0}", title));
        content.BindListener(content => View.resultLabel.Text = content);
        return Task.CompletedTask;
    }
}
