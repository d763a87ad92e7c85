using Engine.Interface;

namespace RUI;

/// <summary>A text with several lines and a colour.</summary>
public sealed class RTmp : RText
{
    /// <summary>Sets the text. An empty text has no effect.</summary>
    public void SetText(string text)
    {
        if (!string.IsNullOrEmpty(text))
            Text = text.Replace("\\n", "\n");
    }

    public void SetColor(Color color) => Element.Style.Color = color;

    /// <summary>Sets the colour from a text such as "#RRGGBB". An invalid text has no effect.</summary>
    public void SetColor(string hex)
    {
        if (Color.TryParse(hex, out var color))
            SetColor(color);
    }
}
