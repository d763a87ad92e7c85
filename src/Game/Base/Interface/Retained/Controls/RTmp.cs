using Engine.Interface;

namespace RUI;

/// A text that may have several lines and any colour.
public sealed class RTmp : RText
{
    /// An empty one leaves what is there.
    public void SetText(string text)
    {
        if (!string.IsNullOrEmpty(text))
            Text = text.Replace("\\n", "\n");
    }

    public void SetColor(Color color) => Element.Style.Color = color;

    /// As "#RRGGBB". What is none changes nothing.
    public void SetColor(string hex)
    {
        if (Color.TryParse(hex, out var color))
            SetColor(color);
    }
}
