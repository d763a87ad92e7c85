using Engine.Interface;

namespace RUI;

/// <summary>A scroll bar with a value from 0 to 1. It can scroll a view.</summary>
public sealed class RScrollbar : RValue<float>
{
    /// <summary>The view that the bar scrolls vertically, or null.</summary>
    public RScrollRect? Scrolled { get; set; }

    protected override Element Make()
    {
        var bar = new Slider { HighValue = 1 };
        bar.On<ValueChangedEvent<float>>(change =>
        {
            if (Scrolled.Alive()?.Element is ScrollView view)
            {
                var hidden = Math.Max(view.ContentContainer.Box.Height - view.Viewport.Box.Height, 0);
                view.Offset = view.Offset with { Y = hidden * change.New };
            }
            onValueChanged.Invoke(change.New);
        });
        return bar;
    }
}
