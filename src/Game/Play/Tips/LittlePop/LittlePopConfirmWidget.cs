namespace Veyra.Play.Tips;

/// <summary>An offer that expires. The player accepts it with a click or a key.</summary>
public sealed class LittlePopConfirmWidget : UIWidget<LittlePopConfirmWidgetView>
{
    readonly Question question = new();
    long startTime, validTimeStamp;
    Action? okCallback, cancelCallback;

    /// <summary>Whether the offer is still open.</summary>
    public bool IsValid { get; private set; }

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            RootElement!.IsShown = value;
        }
    }

    public void SetInfo(LittlePopInfo info)
    {
        End();
        View.titleLabel.Text = info.title ?? "";
        View.contentLabel.Text = info.content ?? "";
        View.inputTipLabelPro.value = info.tip ?? "";
        validTimeStamp = info.validTimeStamp;
        okCallback = info.okCallback;
        cancelCallback = info.cancelCallback;
        startTime = DayTimeManager.GetServerTimeSeconds();
        View.timeProgressBar.SetValue(1);
        question.Ask(OnAcceptButton, OnDecline, ShowKeys);
        ShowKeys();
        IsValid = true;
    }

    /// <summary>Declines the offer. Returns false if there is none.</summary>
    public bool Decline()
    {
        var isOffered = IsValid;
        Answer(cancelCallback);
        return isOffered;
    }

    /// <summary>Ends the offer without calling any callback.</summary>
    public void End()
    {
        if (!IsValid)
            return;
        IsValid = false;
        question.End();
    }

    protected override Task OnCreate()
    {
        View.acceptButton.onClick = OnAcceptButton;
        return Task.CompletedTask;
    }

    protected override void OnClear() => End();

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsValid)
            return;
        var now = DayTimeManager.GetServerTimeSeconds();
        if (now < validTimeStamp)
            View.timeProgressBar.SetValue(1 - (now - startTime) / (float)(validTimeStamp - startTime));
        else
            Decline();
    }

    void OnAcceptButton() => Answer(okCallback);

    void OnDecline() => Decline();

    /// <summary>Names the keys while they answer this offer. A newer question may have them.</summary>
    void ShowKeys() => RootElement!.SetClass("unasked", !question.HasKeys);

    void Answer(Action? callback)
    {
        if (!IsValid)
            return;
        End();
        callback?.Invoke();
    }
}
