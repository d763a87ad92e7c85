using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Tells that the phone has a new contact.</summary>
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
