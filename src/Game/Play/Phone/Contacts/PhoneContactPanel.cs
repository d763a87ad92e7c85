using Engine.Interface;

namespace Veyra.Play.Phone.Contacts;

/// Whom the player knows, and keys for numbers. Pressed, somebody is rung up.
public sealed class PhoneContactPanel : UIPanel<PhoneContactView>
{
    readonly List<ContactOptionWidget> rows = [];
    PhoneContactDialWidget? dial;

    protected override async Task OnOpen()
    {
        View.backButton.onClick = () => GoBack();
        View.dialGroup.Style.Display = Display.None;
        View.dialButton.onClick = () => ShowKeys(View.dialGroup.Style.Display == Display.None);
        await UIManager.PreloadWidget<ContactOptionWidget>();
        dial = await UIManager.CreateWidget<PhoneContactDialWidget>();
        if (!HasView)
            return;
        if (dial?.RootElement is { } keys)
        {
            dial.Called = number => Call(number).Forget();
            View.dialGroup.Add(keys);
        }
        Listen(StoreManager.Contact.Data, DataSignalType.ContactDataChanged, ShowContacts);
        ShowContacts();
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(rows);
        dial?.Clear();
    }

    void ShowKeys(bool isShown) =>
        (View.dialGroup.Style.Display, View.listGroup.Style.Display) = isShown ? (Display.Flex, Display.None) : (Display.None, Display.Flex);

    /// Only who knows him picks it up.
    async Task Call(string number)
    {
        if (PhoneContactDialWidget.Find(number) is not { } person || !StoreManager.Contact.Op.GetContactInfoList().Contains(person.id))
            MuiUtil.Refuse("#没有人接听");
        else if (await UIManager.Open<PhoneDailingPanel>() is { } panel)
        {
            panel.SetDailingType(PhoneDailingType.CallContact, person.id);
            UIManager.Close(this).Forget();
        }
    }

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
