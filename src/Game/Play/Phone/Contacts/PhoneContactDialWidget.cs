using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Phone.Contacts;

/// <summary>A keypad for phone numbers. It shows the name of the contact when the number is complete.</summary>
public sealed class PhoneContactDialWidget : UIWidget<PhoneContactDialWidgetView>
{
    const int Longest = 10;

    string number = "";

    public Action<string>? Called { get; set; }

    internal static PhoneBookPerson? Find(string number) => ConfigLoader.PhoneBookPersonMap.Values
        .FirstOrDefault(row => row.phoneNumber == number);

    protected override Task OnCreate()
    {
        foreach (var key in View.keysGroup.Walk().OfType<MButton>())
            key.onClick = () => Write(number.Length < Longest ? number + key.Name![^1] : number);
        View.deleteButton.onClick = () => Write(number.Length > 0 ? number[..^1] : "");
        View.callButton.onClick = () => Called?.Invoke(number);
        Write("");
        return Task.CompletedTask;
    }

    protected override void OnClear() => Called = null;

    void Write(string digits)
    {
        number = digits;
        View.numberLabel.Written = Find(digits) is { } person && ConfigLoader.ContactMap.TryGetValue(person.id, out var contact)
            ? LocalizationManager.GetString(contact.name) : digits.Length > 3 ? $"{digits[..3]} {digits[3..]}" : digits;
        View.deleteButton.Style.Visibility = digits.Length > 0 ? Visibility.Visible : Visibility.Hidden;
        View.callButton.IsEnabled = digits.Length > 0;
    }
}
