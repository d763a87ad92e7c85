using Veyra.Config;

namespace Veyra.Play.Tips;

/// <summary>Shows an incoming call. The phone rings while this is visible.</summary>
public sealed class LittlePopPhoneIncomingWidget : UIWidget<LittlePopPhoneIncomingWidgetView>
{
    const string Ring = "UI_Phone_Ring";

    int caller;

    /// <summary>Called with the contact's id when the player accepts the call.</summary>
    public Action<int>? Accepted { get; set; }

    public bool IsShown
    {
        get;
        set
        {
            field = value;
            RootElement!.IsShown = value;
            if (value)
                AudioManager.Play2DAudio(Ring);
            else
                AudioManager.Stop2DAudio(Ring);
        }
    }

    /// <summary>Shows the contact with this id as the caller, and the keys if the player is asked to answer the call.</summary>
    public void SetCallerInfo(int contactId, bool isAsked)
    {
        RootElement!.SetClass("unasked", !isAsked);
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
