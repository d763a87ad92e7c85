using Veyra.Config;

namespace Veyra.Play.Hud;

/// Somebody new in the phone's contact book.
public sealed class DynamicNewContactWidget : DynamicItemWidget<DynamicNewContactWidgetView>
{
    public void ShowMessage(int contactId)
    {
        if (!ConfigLoader.ContactMap.TryGetValue(contactId, out var contact))
            return;
        View.nameLabel.text = contact.name;
        MuiUtil.ShowPicture(View.avatarImage, contact.profilePicture).Forget();
        Show(UsualTime);
    }
}
