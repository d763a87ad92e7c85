/*
 * Puts a contact's name and picture from the contact table on the card for the usual time; an
 * unknown id changes nothing, so a card already up runs on.
 */
using Engine;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// Somebody new in the phone's contact book.
public sealed class DynamicNewContactWidget : DynamicItemWidget
{
    public override WidgetEnum Name => WidgetEnum.DynamicNewContactWidget;

    public override Type ViewType => typeof(DynamicNewContactWidgetView);

    public void ShowMessage(int contactId)
    {
        if (!ConfigLoader.ContactMap.TryGetValue(contactId, out var contact))
            return;
        var view = (DynamicNewContactWidgetView)_baseView!;
        view.nameLabel.text = contact.name;
        // Not awaited, so the card shows at once and doesn't wait for its picture.
        MuiUtil.ShowPicture(view.avatarImage, contact.profilePicture).Forget();
        Show(UsualTime);
    }
}
