using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>
/// Ring of slots: the first is at the top, the others follow clockwise. The pointer's direction from the centre decides on the slot,
/// whatever element it hits.
/// </summary>
sealed class WheelRing
{
    readonly Element ring, middle;
    readonly MButton[] slots;
    int pointedAt = -1;

    /// <summary>Creates the ring. No slot is chosen while the pointer is over the middle element.</summary>
    internal WheelRing(Element ring, Element middle, params MButton[] slots)
    {
        (this.ring, this.middle, this.slots) = (ring, middle, slots);
        ring.On<PointerMoveEvent>(e => PointAt(Find(e)));
    }

    internal int Selected
    {
        get;
        set
        {
            field = value;
            for (var i = 0; i < slots.Length; i++)
                slots[i].selected = i == value;
        }
    } = -1;

    /// <summary>Returns the slot under the pointer, or -1 outside the ring.</summary>
    internal int Find(PointerEvent e)
    {
        var way = e.LocalPosition - ring.Box.Size / 2;
        return way.Length() < middle.Box.Width / 2 || way.Length() > ring.Box.Width / 2 ? -1 : SlotAt(way, slots.Length);
    }

    /// <summary>
    /// Points at a slot with the right stick of a gamepad. Returns the slot if the south button is pressed now, otherwise -1.
    /// </summary>
    internal int ReadPad()
    {
        const float pushed = 0.6f;
        if (Devices.PadInHand is not { RightStick: var way })
            return -1;
        if (way.Length() > pushed)
        {
            PointAt(SlotAt(way with { Y = -way.Y }, slots.Length));
            // Without this, the south button would press the element that the directional pad has focused.
            Focus.Set(null);
        }
        return Focus.Current == null && Devices.IsPressed(Key.Enter) ? pointedAt : -1;
    }

    /// <summary>Returns the slot in the given direction. Exactly between two slots it is the next one clockwise.</summary>
    internal static int SlotAt(Vector2 way, int count) =>
        (int)MathF.Floor((MathF.Atan2(way.X, -way.Y) / MathF.Tau + 1) * count + 0.5f) % count;

    void PointAt(int slot)
    {
        if (slot == pointedAt)
            return;
        pointedAt = slot;
        if (slot >= 0)
            AudioManager.PlayWeaponHighlightSound();
        for (var i = 0; i < slots.Length; i++)
            slots[i].SetClass("over", i == slot);
    }
}
