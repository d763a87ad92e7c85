using Veyra.Config;

namespace Veyra.Play.Phone.Contacts;

/// Somebody in the phone's contact book.
public sealed class ContactOptionWidget : UIWidget<ContactOptionWidgetView>
{
    int contact;

    public void SetInfo(int contactId)
    {
        contact = contactId;
        if (!ConfigLoader.ContactMap.TryGetValue(contactId, out var row))
            return;
        View.nameLabel.text = row.name;
        View.telLabel.text = ConfigLoader.PhoneBookPersonMap.GetValueOrDefault(contactId)?.phoneNumber ?? "";
        MuiUtil.ShowPicture(View.contactAvatarImage, row.profilePicture).Forget();
    }

    protected override Task OnCreate()
    {
        View.contactButton.onClick = () => Call().Forget();
        return Task.CompletedTask;
    }

    async Task Call()
    {
        if (await UIManager.Open<PhoneDailingPanel>() is not { } panel)
            return;
        panel.SetDailingType(PhoneDailingType.CallContact, contact);
        UIManager.Close(PanelEnum.PhoneContact).Forget();
    }
}
