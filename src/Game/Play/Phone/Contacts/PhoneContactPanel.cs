/*
 * Switches between three groups of one panel, of which Show makes one visible and hides the
 * others. OnOpen creates the keypad and the contact page once and reuses them, while the rows are
 * rebuilt whenever the contact data changes. A call from the keypad is first matched to a known
 * contact; a call from a contact's page already has the id. Both end in the same task, which opens
 * the dialing panel and closes this one.
 */
using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Phone.Contacts;

/// <summary>The phone app for contacts, with a list, a keypad, and a page for each contact with a button to call.</summary>
public sealed class PhoneContactPanel : UIPanel<PhoneContactView>
{
    readonly List<ContactOptionWidget> rows = [];
    PhoneContactDialWidget? dial;
    PhoneContactProfileWidget? profile;

    /// <summary>Returns from the keypad or a contact's page to the list.</summary>
    public override bool GoBack()
    {
        if (View.listGroup.IsShown)
            return base.GoBack();
        Show(View.listGroup);
        return true;
    }

    protected override async Task OnOpen()
    {
        View.backButton.onClick = () => GoBack();
        View.dialButton.onClick = () => Show(View.dialGroup.IsShown ? View.listGroup : View.dialGroup);
        // Comes before the first await, so that the list is the visible group while the widgets
        // load.
        Show(View.listGroup);
        await UIManager.PreloadWidget<ContactOptionWidget>();
        dial = await UIManager.CreateWidget<PhoneContactDialWidget>();
        profile = await UIManager.CreateWidget<PhoneContactProfileWidget>();
        // The panel may have been closed during loading, or a widget may be missing. Rows are
        // created after this check, which is why Choose can rely on profile.
        if (!HasView || dial?.RootElement is not { } keys || profile?.RootElement is not { } page)
            return;
        dial.Called = Call;
        View.dialGroup.Add(keys);
        View.profileGroup.Add(page);
        Listen(StoreManager.Contact.Data, DataSignalType.ContactDataChanged, ShowContacts);
        ShowContacts();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Digits typed into a text field must not reach the keypad as well.
        if (View.dialGroup.IsShown && !Devices.IsTyping)
            dial?.ReadKeys();
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(rows);
        dial?.Clear();
        profile?.Clear();
    }

    void Show(Element shown)
    {
        foreach (var group in new[] { View.listGroup, View.dialGroup, View.profileGroup })
            group.IsShown = group == shown;
    }

    /// <summary>Calls a number. Contacts that the player doesn't know yet don't answer.</summary>
    void Call(string number)
    {
        // The number must be in the phone book and its id among the player's contacts; otherwise
        // nobody answers.
        if (PhoneContactDialWidget.Find(number) is { } person && StoreManager.Contact.Op.GetContactInfoList().Contains(person.id))
            Call(person.id).Forget();
        else
            MuiUtil.Refuse("#没有人接听");
    }

    async Task Call(int contact)
    {
        // If the dialing panel doesn't open, this one stays, so that the player isn't left without
        // a page.
        if (await UIManager.Open<PhoneDailingPanel>() is not { } panel)
            return;
        panel.SetDailingType(PhoneDailingType.CallContact, contact);
        UIManager.Close(this).Forget();
    }

    /// <summary>Lists the contacts, beginning with the newest one.</summary>
    void ShowContacts()
    {
        MuiUtil.ClearWidgets(rows);
        View.contactScrollView.content.Clear();
        var known = StoreManager.Contact.Op.GetContactInfoList();
        // Enumerable.Reverse yields a reversed sequence and leaves the order of the known list
        // unchanged.
        foreach (var contact in Enumerable.Reverse(known))
            if (UIManager.CreateWidgetSync<ContactOptionWidget>() is { } row)
            {
                row.SetInfo(contact, () => Choose(contact));
                rows.Add(row);
                View.contactScrollView.AddElement(row.RootElement!);
            }
        View.countLabel.text = known.Count > 0 ? Phrase.Of("{0}位联系人", known.Count) : "";
        View.emptyLabel.IsShown = known.Count == 0;
    }

    void Choose(int contact)
    {
        profile!.SetInfo(contact, () => Call(contact).Forget());
        Show(View.profileGroup);
    }
}
