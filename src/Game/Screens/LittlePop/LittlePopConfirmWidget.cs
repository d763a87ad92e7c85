/*
 * Shows an offer that ends by click, key or time. SetInfo starts it, enters the input mode and
 * subscribes the key; End undoes both. OnUpdate shortens the bar and answers with the cancel
 * callback when the time is up, while button and key answer with the other one. IsValid guards all
 * of this, so an offer is answered at most once.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// An offer with a bar that runs out. He accepts it with a click or a key.
public sealed class LittlePopConfirmWidget : UIWidget
{
    /// <summary>
    /// Both in seconds of server time; the bar runs from the first to the second.
    /// </summary>
    long _startTime, _validTimeStamp;
    Action? _okCallback, _cancelCallback;

    public override WidgetEnum Name => WidgetEnum.LittlePopConfirmWidget;

    public override Type ViewType => typeof(LittlePopConfirmWidgetView);

    /// Neither accepted nor run out yet.
    public bool IsValid { get; private set; }

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            RootElement!.Style.Display = value ? Display.Flex : Display.None;
        }
    }

    LittlePopConfirmWidgetView View => (LittlePopConfirmWidgetView)_baseView!;

    public void SetInfo(LittlePopInfo info)
    {
        // An offer that is still running ends without a callback, so mode and key are given back
        // before they are taken again.
        End();
        (View.titleLabel.Text, View.contentLabel.Text, View.inputTipLabelPro.value) = (info.title ?? "", info.content ?? "", info.tip ?? "");
        (_validTimeStamp, _okCallback, _cancelCallback) = (info.validTimeStamp, info.okCallback, info.cancelCallback);
        _startTime = DayTimeManager.GetServerTimeSeconds();
        View.timeProgressBar.SetValue(1);
        IsValid = true;
        InputManager.EnterMode<LittlePopMode>();
        InputManager.InputEvent.Subscribe(InputEventId.LittlePopConfirmAccept, OnAcceptButton);
    }

    /// Without an answer.
    public void End()
    {
        // Lets End be called at any time, and keeps the input mode from being left more often than
        // it was entered.
        if (!IsValid)
            return;
        IsValid = false;
        InputManager.ExitMode<LittlePopMode>();
        InputManager.InputEvent.Unsubscribe(InputEventId.LittlePopConfirmAccept, OnAcceptButton);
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
        // The bar shows the share of time left: from 100 to 110, a now of 104 gives 1 - 4 / 10 =
        // 0.6. At 110 the offer counts as run out.
        if (now < _validTimeStamp)
            View.timeProgressBar.SetValue(1 - (now - _startTime) / (float)(_validTimeStamp - _startTime));
        else
            Answer(_cancelCallback);
    }

    void OnAcceptButton() => Answer(_okCallback);

    void Answer(Action? callback)
    {
        if (!IsValid)
            return;
        // Ends before the callback, so that a callback may start a new offer with SetInfo and not
        // have it ended here.
        End();
        callback?.Invoke();
    }
}
