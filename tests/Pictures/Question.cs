using Veyra.Gameplay.Modules.UI;

namespace PicturesTests;

/// What the game says to the player: a question, a note, a failed request.
public class Question : GamePicture
{
    protected override Task Open()
    {
        PopupManager.Show(new PopupInfoConfirm("没有停好的车会被<color=#FFB224>拖走</color>。Cars that are not parked will be towed.", PopupManager.Hide, PopupManager.Hide, title: "离开城市？", isShowCloseButton: true));
        MuiUtil.ShowNotification("收到货款 Payment received", autoHide: false);
        NetTipManager.TryShowTip(1003, "timeout", 2, 533);
        return Task.CompletedTask;
    }
}
