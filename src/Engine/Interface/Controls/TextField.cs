namespace Engine.Interface;

/// A box to type in.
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
        // Long text ends within the field's padding.
        var view = new Element { Name = "text-view", Picking = Picking.Ignore };
        view.Style.Overflow = Overflow.Hidden;
        view.Add(Input);
        Add(view);
        On<PointerDownEvent>(e => Input.Press(e));
    }

    /// Enter was pressed in a field of one line.
    public event Action? Submitted;

    public TextInput Input { get; }

    public bool IsFocusable { get; set; } = true;

    public bool IsMultiline { get; set; }

    /// In letters; 0 for any length.
    public int MaxLength { get; set; }

    public bool IsFocused => Interface.Focus.Current == Input;

    /// Place between two letters.
    public int Caret { get => Input.Caret; set => Input.MoveCaret(value, keepsSelection: false); }

    public string Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetWithoutNotify(value);
            if (old != this.value)
                EventTravel.SendLater(this, new ValueChangedEvent<string>(old, this.value));
        }
    }

    public void SetWithoutNotify(string? newValue)
    {
        newValue ??= "";
        value = IsMultiline ? newValue : newValue.ReplaceLineEndings(" ");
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
        IsMultiline = from.Flag("multiline", IsMultiline);
        MaxLength = from.Whole("max-length", MaxLength);
        SetWithoutNotify(from.Text("value"));
    }
}
