namespace Veyra.Play.Tips;

/// <summary>Shows a message from a contact for some seconds.</summary>
public sealed class HudMessageTipsWidget : UIWidget<HudMessageTipsWidgetView>
{
    const float Life = 7;

    float time;

    /// <summary>Shows a message in place of the previous one.</summary>
    public void SetMessageInfo(MessageTipInfo info)
    {
        time = Life;
        RootElement!.IsShown = true;
        View.senderNameLabel.Text = info.senderName ?? "";
        View.messageLabel.Text = info.message ?? "";
        MuiUtil.ShowPicture(View.senderAvatarImage, info.senderIcon).Forget();
        InitMotionState("ShowHudMessageTips");
        TryPlay("ShowHudMessageTips");
    }

    protected override Task OnCreate()
    {
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (time > 0 && (time -= deltaTime) <= 0)
            RootElement!.IsShown = false;
    }
}
