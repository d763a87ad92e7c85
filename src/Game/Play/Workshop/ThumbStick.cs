/*
 * Turns touches on a round pad into a direction in FieldPlayer.Thumb. A press captures the
 * pointer, moves count only while this element holds it, and losing the capture sends a zero
 * direction, which also centres the knob.
 */
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>An on-screen stick for touch screens. Its knob follows the finger and returns to the centre.</summary>
sealed class ThumbStick : Element
{
    const float Size = 220, KnobSize = 90, DeadZone = 0.1f;

    readonly Element knob = new() { Picking = Picking.Ignore };

    internal ThumbStick()
    {
        AddClass("plate-hud");
        knob.AddClass("plate");
        (Style.Position, Style.Width, Style.Height, Style.BorderRadius) = (Position.Absolute, Size, Size, Size / 2);
        (knob.Style.Position, knob.Style.Width, knob.Style.Height, knob.Style.BorderRadius) =
            (Position.Absolute, KnobSize, KnobSize, KnobSize / 2);
        knob.Style.Left = knob.Style.Top = (Size - KnobSize) / 2;
        Add(knob);
        On<PointerDownEvent>(touch =>
        {
            Pointers.Capture(touch.PointerId, this);
            Push(touch);
        });
        On<PointerMoveEvent>(touch =>
        {
            if (Pointers.Holds(touch.PointerId, this))
                Push(touch);
        });
        On<PointerCaptureLostEvent>(_ => Move(default));
    }

    /// <summary>
    /// Makes the centre zero and the rim 1: a touch at (165, 110) gives (0.5, 0).
    /// </summary>
    void Push(PointerEvent touch) => Move((touch.LocalPosition - new Vector2(Size / 2)) / (Size / 2));

    void Move(Vector2 way)
    {
        // Lengths up to DeadZone count as rest, and those beyond the rim are cut to 1.
        way = way.Length() <= DeadZone ? default : way.Length() > 1 ? Vector2.Normalize(way) : way;
        knob.Style.Translate = way * (Size / 2);
        // The knob keeps the Y of the screen, while the shared direction has it negated.
        FieldPlayer.Thumb = way with { Y = -way.Y };
    }
}
