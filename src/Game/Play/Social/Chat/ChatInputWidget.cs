/*
 * Passes the typed text to the callback from Init and keeps it within the limit from
 * SetLimitCount. OnTextChanged cuts and counts after a change, and the button and the field's own
 * submit both end in Send. On mobile the widget also follows the height of the on-screen keyboard.
 */
using System.Globalization;
using Engine.Interface;

namespace Veyra.Play.Social.Chat;

/// <summary>Input field for a chat message, with the number of characters.</summary>
public sealed class ChatInputWidget : UIWidget<ChatInputWidgetView>
{
    Action<string>? send;
    /// <summary>
    /// Counted in text elements. It is 0 until SetLimitCount is called, and until then typed text
    /// is cut to nothing.
    /// </summary>
    int limit;

    public void Init(Action<string> onSend) => send = onSend;

    public void SetLimitCount(int count)
    {
        limit = count;
        ShowCount();
    }

    public void ClearInput() => View.inputTextField.Value = "";

    public void Focus() => View.inputTextField.Focus();

    public void SetEnabled(bool isEnabled)
    {
        View.inputTextField.IsEnabled = isEnabled;
        View.enterButton.SetClass("disable", !isEnabled);
    }

    protected override Task OnCreate()
    {
        View.enterButton.onClick += Send;
        View.inputTextField.Submitted += Send;
        View.inputTextField.On<ValueChangedEvent<string>>(_ => OnTextChanged());
        if (Define.platformType == EPlatformType.Mobile)
            StayAboveKeyboard();
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        AndroidKeyboardDetector.Instance.StopDetection();
        // The detector is shared and would otherwise keep calling the cleared widget.
        AndroidKeyboardDetector.Instance.OnKeyboardHeightChanged -= Lift;
    }

    void StayAboveKeyboard()
    {
        View.inputTextField.On<FocusInEvent>(static _ => AndroidKeyboardDetector.Instance.StartDetection());
        View.inputTextField.On<FocusOutEvent>(static _ => AndroidKeyboardDetector.Instance.StopDetection());
        AndroidKeyboardDetector.Instance.OnKeyboardHeightChanged += Lift;
    }

    /// <summary>
    /// Converts screen pixels to units of the layout: a keyboard of 800 on a screen of 2400 with a
    /// root 1200 high moves the widget up by 400.
    /// </summary>
    void Lift(float height) =>
        RootElement!.Style.Translate = new Length2(0, -height / Engine.Drawing.Graphics.ScreenSize.Y * RootElement.Root!.Box.Height);

    /// <summary>Shortens the text to the limit. Counts whole characters, so that emoji and accents aren't cut in two.</summary>
    void OnTextChanged()
    {
        var text = new StringInfo(View.inputTextField.Value);
        // Set without an event, so that the cut doesn't run this method again.
        if (text.LengthInTextElements > limit)
            View.inputTextField.SetWithoutNotify(text.SubstringByTextElements(0, limit));
        ShowCount();
    }

    void ShowCount() => View.limitLabel.Written = $"{new StringInfo(View.inputTextField.Value).LengthInTextElements}/{limit}";

    void Send()
    {
        var text = View.inputTextField.Value;
        ClearInput();
        send?.Invoke(text);
        Focus();
    }
}
