using Engine.Interface;

namespace Veyra.Play.Phone;

/// The phone's background, and the line along its upper edge. On touch screens it has a button to go back by.
public sealed class PhoneBorderPanel : UIPanel<PhoneBorderView>
{
    readonly PhoneClock clock = new();

    /// What lies on it answers.
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        View.closeButton.Style.Display = Define.platformType == EPlatformType.Mobile ? Display.Flex : Display.None;
        View.closeButton.onClick = static () => UIManager.GoBack();
        Listen(PhoneEvents.PhoneShowCloseButton, () => View.backConLabel.text = "#关闭手机");
        Listen(PhoneEvents.PhoneShowBackButton, () => View.backConLabel.text = "#手机返回");
        ShowTime();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => ShowTime();

    void ShowTime()
    {
        if (clock.Next() is { } time)
            View.timeLabel.text = time;
    }
}
