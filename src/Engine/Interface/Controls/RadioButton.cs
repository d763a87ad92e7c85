/*
 * Keeps one option's selected state and its class "selected" in step, and clears the sibling
 * options when it is selected. A click can only select, while code can also deselect through
 * Value, and SetWithoutNotify leaves siblings and events alone.
 */
namespace Engine.Interface;

/// <summary>An option with a text. Selecting it deselects the other options with the same parent.</summary>
public class RadioButton : Element
{
    readonly Label label = new() { Name = "label", Picking = Picking.Ignore };
    bool value;

    public RadioButton()
    {
        IsStop = true;
        AddClass("radio-button");
        var mark = new Element { Name = "mark", Picking = Picking.Ignore };
        mark.AddClass("radio-button__mark");
        Add(mark);
        Add(label);
        On<ClickEvent>(_ => Value = true);
    }

    public string Text { get => label.Text; set => label.Text = value; }

    public bool Value
    {
        get => value;
        set
        {
            if (value == this.value)
                return;
            SetWithoutNotify(value);
            // Each selected sibling runs this setter with false, which skips this loop and sends
            // that sibling's own event, so the calls don't recurse further.
            if (value && Parent != null)
                foreach (var sibling in Parent.Children)
                    if (sibling != this && sibling is RadioButton other)
                        other.Value = false;
            EventTravel.SendLater(this, new ValueChangedEvent<bool>(!value, value));
        }
    }

    public void SetWithoutNotify(bool isSelected)
    {
        value = isSelected;
        SetClass("selected", isSelected);
    }
}
