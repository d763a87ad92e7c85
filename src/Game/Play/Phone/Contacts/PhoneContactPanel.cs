using Engine.Interface;

namespace Veyra.Play.Phone.Contacts;

/// Whom the player knows. Pressed, somebody is rung up.
public sealed class PhoneContactPanel : UIPanel<PhoneContactView>
{
    readonly List<ContactOptionWidget> rows = [];

    protected override async Task OnOpen()
    {
        View.backButton.onClick = () => GoBack();
        await UIManager.PreloadWidget<ContactOptionWidget>();
        if (!HasView)
            return;
        Listen(StoreManager.Contact.Data, DataSignalType.ContactDataChanged, ShowContacts);
        ShowContacts();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rows);

    /// The latest stands on top.
    void ShowContacts()
    {
        MuiUtil.ClearWidgets(rows);
        View.contactScrollView.content.Clear();
        var known = StoreManager.Contact.Op.GetContactInfoList();
        for (var i = known.Count - 1; i >= 0; i--)
            if (UIManager.CreateWidgetSync<ContactOptionWidget>() is { } row)
            {
                row.SetInfo(known[i]);
                rows.Add(row);
                View.contactScrollView.AddElement(row.RootElement!);
            }
        View.countLabel.text = known.Count > 0 ? Phrase.Of("{0}位联系人", known.Count) : "";
        View.emptyLabel.Style.Display = known.Count > 0 ? Display.None : Display.Flex;
    }
}
