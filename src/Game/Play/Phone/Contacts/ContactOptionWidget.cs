/*
 * Fills a row of the contact list from two tables with the same id: name and picture from one, the
 * number from the other, or blank if it has none there.
 */
using Veyra.Config;

namespace Veyra.Play.Phone.Contacts;

/// <summary>A contact in the phone's list.</summary>
public sealed class ContactOptionWidget : UIWidget<ContactOptionWidgetView>
{
    public void SetInfo(int contactId, Action choose)
    {
        View.contactButton.onClick = choose;
        if (!ConfigLoader.ContactMap.TryGetValue(contactId, out var row))
            return;
        View.nameLabel.text = row.name;
        View.telLabel.text = ConfigLoader.PhoneBookPersonMap.GetValueOrDefault(contactId)?.phoneNumber ?? "";
        MuiUtil.ShowPicture(View.contactAvatarImage, row.profilePicture).Forget();
    }
}
