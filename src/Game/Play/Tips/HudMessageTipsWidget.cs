using Engine.Interface;

namespace Veyra.Play.Tips;

/// A message from somebody, for some seconds.
public sealed class HudMessageTipsWidget : UIWidget<HudMessageTipsWidgetView>
{
    const float Life = 7;

    float time;

    /// A new one takes the place of the last.
    public void SetMessageInfo(MessageTipInfo info)
    {
        time = Life;
        RootElement!.Style.Display = Display.Flex;
        View.senderNameLabel.Text = info.senderName ?? "";
        View.messageLabel.Text = info.message ?? "";
        MuiUtil.ShowPicture(View.senderAvatarImage, info.senderIcon).Forget();
        TryPlay("ShowHudMessageTips");
    }

    protected override Task OnCreate()
    {
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (time > 0 && (time -= deltaTime) <= 0)
            RootElement!.Style.Display = Display.None;
    }
}
