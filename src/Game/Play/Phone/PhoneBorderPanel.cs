namespace Veyra.Play.Phone;

/// <summary>The background of the phone and its status bar. On touch screens, it also has a back button.</summary>
public sealed class PhoneBorderPanel : UIPanel<PhoneBorderView>
{
    readonly PhoneClock clock = new();

    /// <summary>Escape is handled by the panels above.</summary>
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        View.closeButton.IsShown = Define.platformType == EPlatformType.Mobile;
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
