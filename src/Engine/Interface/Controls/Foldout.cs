/*
 * Builds a clickable head above a body and keeps the open state in three places that must agree:
 * the stored value, whether the body is shown, and the class "open". SetWithoutNotify writes all
 * of them, and a click on the head goes through Value, which also sends the event.
 */
namespace Engine.Interface;

/// <summary>A title that shows and hides the elements below it when it is clicked.</summary>
public class Foldout : Element
{
    readonly Label title = new() { Name = "title", Picking = Picking.Ignore };
    readonly Element body = new() { Name = "body" };
    bool value;

    public Foldout()
    {
        AddClass("foldout");
        var head = new Element { Name = "head", IsStop = true };
        head.AddClass("foldout__head");
        head.On<ClickEvent>(_ => Value = !Value);
        var arrow = new Element { Name = "arrow", Picking = Picking.Ignore };
        arrow.AddClass("foldout__arrow");
        head.Add(arrow);
        head.Add(title);
        Add(head);
        Add(body);
        SetWithoutNotify(true);
    }

    public override Element Content => body;

    public string Text { get => title.Text; set => title.Text = value; }

    /// <summary>True if the elements below the title are shown.</summary>
    public bool Value
    {
        get => value;
        set
        {
            if (value == this.value)
                return;
            SetWithoutNotify(value);
            // The early return leaves only real changes, so the old value is the opposite of the
            // new one: opening sends (false, true).
            EventTravel.SendLater(this, new ValueChangedEvent<bool>(!value, value));
        }
    }

    public void SetWithoutNotify(bool isOpen)
    {
        body.IsShown = value = isOpen;
        SetClass("open", isOpen);
    }
}
