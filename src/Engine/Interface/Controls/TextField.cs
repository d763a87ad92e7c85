/*
 * Owns the text and the rules for it, while the TextInput created in the constructor displays and
 * edits it. Edits come back through Value, which hands the text to SetWithoutNotify for cleaning,
 * and that calls Input.Renew to update the display. The focus is held by Input rather than by the
 * field, so the class "focus" follows the events of Input.
 */
namespace Engine.Interface;

/// <summary>A text box for user input.</summary>
public class TextField : Element
{
    string value = "";

    public TextField()
    {
        AddClass("text-field");
        Input = new TextInput(this) { Name = "text-input", IsStop = true };
        Input.On<FocusInEvent>(_ => AddClass("focus"));
        Input.On<FocusOutEvent>(_ => RemoveClass("focus"));
        Input.AddClass("text-field__input");
        // Clips long text at the padding of the field.
        var view = new Element { Name = "text-view", Picking = Picking.Ignore };
        view.Style.Overflow = Overflow.Hidden;
        view.Add(Input);
        Add(view);
        On<PointerDownEvent>(e => Input.Press(e));
    }

    /// <summary>Called when Enter is pressed in a field with a single line.</summary>
    public event Action? Submitted;

    public TextInput Input { get; }

    public bool IsFocusable { get; set; } = true;

    public bool IsMultiline { get; set; }

    /// <summary>Largest number of characters; 0 for no limit.</summary>
    public int MaxLength { get; set; }

    public bool IsFocused => Interface.Focus.Current == Input;

    /// <summary>Position of the caret as an index into the text.</summary>
    public int Caret { get => Input.Caret; set => Input.MoveCaret(value, keepsSelection: false); }

    public string Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetWithoutNotify(value);
            // Compares the text after cleaning: with a MaxLength of 3, changing "abc" to "abcd"
            // stores "abc" again and sends no event.
            if (old != this.value)
                EventTravel.SendLater(this, new ValueChangedEvent<string>(old, this.value));
        }
    }

    public void SetWithoutNotify(string? newValue)
    {
        newValue ??= "";
        value = IsMultiline ? newValue : newValue.ReplaceLineEndings(" ");
        // Never cuts a surrogate pair in half: if the last char that fits is the first half of a
        // pair, it is dropped too, so a limit of 3 may leave 2 chars.
        if (MaxLength > 0 && value.Length > MaxLength)
            value = value[..(char.IsHighSurrogate(value[MaxLength - 1]) ? MaxLength - 1 : MaxLength)];
        Input.Renew();
    }

    public void Focus()
    {
        if (IsFocusable)
            Interface.Focus.Set(Input);
    }

    public void Blur() => Interface.Focus.Forget(Input);

    public void SelectAll() => Input.SelectAll();

    internal void Submit() => Submitted?.Invoke();

    protected internal override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        // Both settings must be read before the value, because SetWithoutNotify applies them to
        // it.
        IsMultiline = from.Flag("multiline", IsMultiline);
        MaxLength = from.Whole("max-length", MaxLength);
        SetWithoutNotify(from.Text("value"));
    }
}
