using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Tips;

/// Somebody calls. It rings for as long as it is shown.
public sealed class LittlePopPhoneIncomingWidget : UIWidget<LittlePopPhoneIncomingWidgetView>
{
    const string Ring = "UI_Phone_Ring";

    int caller;

    /// Gets who called.
    public Action<int>? Accepted { get; set; }

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            RootElement!.Style.Display = value ? Display.Flex : Display.None;
            if (value)
                AudioManager.Play2DAudio(Ring);
            else
                AudioManager.Stop2DAudio(Ring);
        }
    }

    /// By the contact's number.
    public void SetCallerInfo(int contactId)
    {
        caller = contactId;
        var contact = ConfigLoader.ContactMap.GetValueOrDefault(contactId);
        View.nameLabel.text = contact?.name ?? "";
        if (contact is { profilePicture: not "" })
            MuiUtil.ShowPicture(View.iconImage, contact.profilePicture).Forget();
    }

    protected override Task OnCreate()
    {
        View.acceptButton.onClick = () => Accepted?.Invoke(caller);
        return Task.CompletedTask;
    }
}
