/*
 * Turns a ClickEvent on the text into a call of the Clicked handlers.
 */
namespace Engine.Interface;

/// <summary>A clickable text.</summary>
public class Button : TextElement
{
    public Button()
    {
        IsStop = true;
        On<ClickEvent>(OnClick);
    }

    public event Action? Clicked;

    protected void OnClick(ClickEvent e) => Clicked?.Invoke();
}
