namespace PicturesTests;

/// <summary>The popups of the game: a question, a note, and a failed request.</summary>
public class Question : GamePicture
{
    protected override Task Open()
    {
        PopupManager.Show(new PopupInfoConfirm("Cars that are not parked will be <color=#FFB224>towed</color>.", PopupManager.Hide,
            PopupManager.Hide, title: "Leave the city?", isShowCloseButton: true));
        MuiUtil.ShowNotification("Payment received", autoHide: false);
        NetTipManager.TryShowTip(1003, "timeout", 2, 533);
        return Task.CompletedTask;
    }
}
