/*
 * Collects up to ten digits from the buttons or the keyboard and hands them to Called. Add and
 * Delete go through Write, which stores the number and updates the label and buttons together. The
 * owner sets Called and runs ReadKeys in each frame in which typing should count.
 */
using Engine.Input;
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
        // The last character of a key's name is the digit that it enters.
        foreach (var key in View.keysGroup.Walk().OfType<MButton>())
            key.onClick = () => Add(key.Name![^1]);
        View.deleteButton.onClick = Delete;
        View.callButton.onClick = () => Called?.Invoke(number);
        Write("");
        return Task.CompletedTask;
    }

    protected override void OnClear() => Called = null;

    /// <summary>Enters what is typed on the keyboard. Then the call button has the focus, so that Enter calls.</summary>
    internal void ReadKeys()
    {
        for (var i = 0; i < Devices.Events.Count; i++)
        {
            if (Devices.Events[i] is not { Kind: InputKind.KeyDown, Key: var key })
                continue;
            if (key == Key.Backspace)
                Delete();
            else if (key is >= Key.Digit1 and <= Key.Digit0 or >= Key.Numpad1 and <= Key.Numpad0)
            {
                // The digit keys are ordered from 1 to 9 with 0 at the end: Digit1 gives (0 + 1) %
                // 10 = 1, and Digit0 gives (9 + 1) % 10 = 0.
                Add((char)('0' + (key - (key <= Key.Digit0 ? Key.Digit1 : Key.Numpad1) + 1) % 10));
                Focus.Set(View.callButton);
            }
        }
    }

    void Add(char digit) => Write(number.Length < Longest ? number + digit : number);

    void Delete() => Write(number.Length > 0 ? number[..^1] : "");

    void Write(string digits)
    {
        number = digits;
        // A number without a known contact is split after three digits: "1234567" is shown as "123
        // 4567", but "123" stays whole.
        View.numberLabel.Written = Find(digits) is { } person && ConfigLoader.ContactMap.TryGetValue(person.id, out var contact)
            ? LocalizationManager.GetString(contact.name) : digits.Length > 3 ? $"{digits[..3]} {digits[3..]}" : digits;
        View.deleteButton.Style.Visibility = digits.Length > 0 ? Visibility.Visible : Visibility.Hidden;
        View.callButton.IsEnabled = digits.Length > 0;
    }
}
