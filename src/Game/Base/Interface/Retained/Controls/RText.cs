/*
 * Keeps the text itself, so it can be set before or after the label is created.
 */
using Engine.Interface;

namespace RUI;

public class RText : RElement
{
    public string Text
    {
        get;
        set
        {
            field = value;
            if (Made is Label label)
                label.Text = value;
        }
    } = "";

    protected override Element Make() => new Label { Text = Text, Picking = Picking.Ignore };
}
