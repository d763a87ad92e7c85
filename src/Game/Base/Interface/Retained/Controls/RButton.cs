/*
 * Wraps an MButton and derives further events from its pointer events. Press and Release track the
 * button state, while Update polls the pointer each frame to detect entering, leaving and long
 * presses. Clicks are forwarded directly, so a long press doesn't suppress them here. Except for
 * onClick, the events are raised with null, so their listeners must not read the argument.
 */
using System.Numerics;
using Engine.Interface;

namespace RUI;

/// <summary>A button with events for clicks, presses, long presses, and the mouse entering and leaving it.</summary>
public sealed class RButton : RElement
{
    bool isPressing, isHeld, isUnder;
    double pressedAt;

    public readonly ControlEvent<ClickEvent> onClick = new(), onPressDown = new(), onPressUp = new(), onLongPress = new(),
        onPointerEnter = new(), onPointerExit = new();

    public string Text { get; set; } = "";

    public bool isLongPress { get; set; }

    /// <summary>Seconds that the button must be held for a long press.</summary>
    public float LongPressDuration { get; set; } = 0.9f;

    public bool showUseScale { get; set; }

    public Vector2 pressedScale { get; set; } = new(0.9f);

    public void AddListener(Action callback) => onClick.AddListener(_ => callback());

    /// <summary>
    /// Listeners for long presses and for the pointer entering or leaving stay registered.
    /// </summary>
    public void RemoveAllListener()
    {
        foreach (var happened in new[] { onClick, onPressDown, onPressUp })
            happened.RemoveAllListeners();
    }

    protected override Element Make()
    {
        var button = new MButton { Text = Text };
        button.AddClass("button");
        button.On<ClickEvent>(onClick.Invoke);
        button.On<PointerDownEvent>(_ => Press());
        button.On<PointerUpEvent>(_ => Release());
        return button;
    }

    protected override void Update()
    {
        if (Pointers.IsOver(Element) != isUnder)
        {
            isUnder = !isUnder;
            // Leaving the button ends the press, so returning with the mouse still down can't
            // complete a long press.
            isPressing &= isUnder;
            (isUnder ? onPointerEnter : onPointerExit).Invoke(null!);
        }
        // With the default of 0.9, a press at 10.0 seconds is reported in the first update from
        // 10.9 on. Clearing isPressing limits this to one report per press.
        if (!isLongPress || !isPressing || Time.UnscaledNow - pressedAt < LongPressDuration)
            return;
        (isPressing, isHeld) = (false, true);
        onLongPress.Invoke(null!);
    }

    void Press()
    {
        (isPressing, isHeld, pressedAt) = (true, false, Time.UnscaledNow);
        if (showUseScale)
            Element.Style.Scale = pressedScale;
        onPressDown.Invoke(null!);
    }

    /// <summary>Ends a press. After a long press, no release is reported.</summary>
    void Release()
    {
        isPressing = false;
        if (showUseScale)
            Element.Style.Scale = null;
        if (!isHeld)
            onPressUp.Invoke(null!);
    }
}
