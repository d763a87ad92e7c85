/*
 * Builds interface elements with the workshop's style classes and sizes, adds them to the given
 * parent at once and returns them for further changes.
 */
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>Creates the elements of the workshop's panels.</summary>
static class Plate
{
    /// <summary>
    /// A null side stays unset, so the plate is held by the other one: RatePanel passes only a
    /// right of 24 and a width of 260.
    /// </summary>
    internal static Element Add(Element parent, float? left, float? right, float? width)
    {
        var plate = new Element();
        plate.AddClass("plate");
        (plate.Style.Position, plate.Style.Top, plate.Style.Width) = (Position.Absolute, 24, width);
        if (left is { } fromLeft)
            plate.Style.Left = fromLeft;
        if (right is { } fromRight)
            plate.Style.Right = fromRight;
        parent.Add(plate);
        return plate;
    }

    internal static Button AddButton(Element parent, string text, Action pressed)
    {
        var button = new Button { Text = text };
        button.AddClass("button");
        (button.Style.Height, button.Style.FontSize) = (38, 15);
        button.Clicked += pressed;
        parent.Add(button);
        return button;
    }

    /// <summary>
    /// Ignores the pointer, so a note doesn't catch clicks meant for what lies beneath it. Long
    /// text wraps.
    /// </summary>
    internal static Label AddNote(Element parent, string text = "")
    {
        var label = new Label { Text = text, Picking = Picking.Ignore };
        label.AddClass("note");
        label.Style.WhiteSpace = WhiteSpace.Normal;
        parent.Add(label);
        return label;
    }

    internal static void Pad(Element plate) =>
        plate.Style.PaddingLeft = plate.Style.PaddingRight = plate.Style.PaddingTop = plate.Style.PaddingBottom = 16;
}
