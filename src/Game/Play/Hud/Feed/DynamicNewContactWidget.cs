using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Card in the feed that announces a new contact on the phone.</summary>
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
