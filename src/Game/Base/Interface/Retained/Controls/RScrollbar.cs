using Engine.Interface;

namespace RUI;

/// <summary>A bar from 0 to 1, which can move the content of a scroll view.</summary>
public sealed class RScrollbar() : RValue<float>(0)
{
    /// <summary>What it scrolls up and down.</summary>
    public RScrollRect? Scrolled { get; set; }

    protected override Element Make()
    {
        var bar = new Slider { HighValue = 1 };
        bar.On<ValueChangedEvent<float>>(change =>
        {
            if (Scrolled.Alive()?.Element is ScrollView view)
                view.Offset = view.Offset with { Y = Math.Max(view.ContentContainer.Box.Height - view.Viewport.Box.Height, 0) * change.New };
            onValueChanged.Invoke(change.New);
        });
        return bar;
    }
}
