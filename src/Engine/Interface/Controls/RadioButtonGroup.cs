namespace Engine.Interface;

/// <summary>A list of options, of which one can be selected.</summary>
public class RadioButtonGroup : Element
{
    readonly List<RadioButton> buttons = [];
    int value = -1;

    /// <summary>Texts of the options. Setting them deselects an option that no longer exists.</summary>
    public IReadOnlyList<string> Choices
    {
        get => [.. buttons.Select(static button => button.Text)];
        set
        {
            foreach (var button in buttons)
                Remove(button);
            buttons.Clear();
            foreach (var text in value)
            {
                var button = new RadioButton { Text = text };
                button.On<ValueChangedEvent<bool>>(e =>
                {
                    if (e.New)
                        Value = buttons.IndexOf(button);
                });
                buttons.Add(button);
                Add(button);
            }
            Value = this.value < buttons.Count ? this.value : -1;
            SetWithoutNotify(Value);
        }
    }

    /// <summary>Index of the selected option; -1 if there is none.</summary>
    public int Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetWithoutNotify(value);
            if (old != this.value)
                EventTravel.SendLater(this, new ValueChangedEvent<int>(old, this.value));
        }
    }

    public void SetWithoutNotify(int index)
    {
        value = index >= 0 && index < buttons.Count ? index : -1;
        for (var i = 0; i < buttons.Count; i++)
            buttons[i].SetWithoutNotify(i == value);
    }
}
