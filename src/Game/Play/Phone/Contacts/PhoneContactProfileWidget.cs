using Veyra.Config;

namespace Veyra.Play.Phone.Contacts;

/// <summary>The page of a contact, with the phone number, the purpose of a call, and the call button.</summary>
public sealed class PhoneContactProfileWidget : UIWidget<PhoneContactProfileWidgetView>
{
    public void SetInfo(int contactId, Action call)
    {
        View.callButton.onClick = call;
        if (!ConfigLoader.ContactMap.TryGetValue(contactId, out var row))
            return;
        var person = ConfigLoader.PhoneBookPersonMap.GetValueOrDefault(contactId);
        View.contactNameLabel.text = row.name;
        View.telLabel.text = person?.phoneNumber ?? "";
        View.noteLabel.text = person?.desc ?? "";
        MuiUtil.ShowPicture(View.contactAvatarImage, row.profilePicture).Forget();
    }
}
