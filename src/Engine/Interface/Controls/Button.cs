namespace Engine.Interface;

/// A text that can be clicked.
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
