/*
 * Shows a call's contact and counts its seconds while IsShown is true. Every assignment to IsShown
 * restarts the count, even if the value stays the same. The button only invokes HungUp and doesn't
 * hide the widget itself.
 */
using Veyra.Config;

namespace Veyra.Play.Tips;

/// <summary>Shows the current phone call and its duration.</summary>
public sealed class LittlePopPhoneCallingWidget : UIWidget<LittlePopPhoneCallingWidgetView>
{
    float time;

    public Action? HungUp { get; set; }

    /// <summary>Whether the widget is visible. Each change sets the duration to 0.</summary>
    public bool IsShown
    {
        get;
        set
        {
            field = value;
            RootElement!.IsShown = value;
            time = 0;
            if (value)
                AudioManager.Play2DAudio("Phone_AnswerCall");
        }
    }

    /// <summary>
    /// An unknown id gives an empty name and loads no picture.
    /// </summary>
    public void SetCallingInfo(int contactId)
    {
        var contact = ConfigLoader.ContactMap.GetValueOrDefault(contactId);
        View.nameLabel.text = contact?.name ?? "";
        if (contact is { profilePicture: not "" })
            MuiUtil.ShowPicture(View.iconImage, contact.profilePicture).Forget();
    }

    protected override Task OnCreate()
    {
        View.hangUpButton.onClick = () => HungUp?.Invoke();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsShown)
            return;
        time += deltaTime;
        // The cast comes before the division, so 125.7 seconds become 125 and show as 02 and 05.
        View.minuteLabel.text = $"{(int)time / 60:00}";
        View.secondLabel.text = $"{(int)time % 60:00}";
    }
}
