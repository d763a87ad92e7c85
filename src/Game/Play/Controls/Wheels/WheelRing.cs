using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>
/// Buttons in a ring, the first at the top and the others clockwise. A pointer selects by its direction from the centre, whatever element
/// lies below it.
/// </summary>
sealed class WheelRing
{
    readonly Element ring, middle;
    readonly MButton[] slots;
    int pointedAt = -1;

    /// <summary>Creates the ring. Nothing is selected while the pointer is over <paramref name="middle"/>.</summary>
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

    /// <summary>Returns the index of the slot under the pointer, or -1 outside of the ring.</summary>
    internal int Find(PointerEvent e)
    {
        var way = e.LocalPosition - ring.Box.Size / 2;
        return way.Length() < middle.Box.Width / 2 || way.Length() > ring.Box.Width / 2 ? -1 : SlotAt(way, slots.Length);
    }

    /// <summary>
    /// Lets the gamepad's right stick point at a slot and its south button choose it. Returns the index of the slot chosen in this frame,
    /// or -1.
    /// </summary>
    internal int ReadPad()
    {
        const float pushed = 0.6f;
        if (Devices.PadInHand is not { RightStick: var way })
            return -1;
        Focus.KeepStick();
        if (way.Length() > pushed)
        {
            PointAt(SlotAt(way with { Y = -way.Y }, slots.Length));
            // Take the focus from all elements, so that the south button chooses the slot instead of pressing a focused element.
            Focus.Set(null);
        }
        return Focus.Current == null && Devices.IsPressed(Key.Enter) ? pointedAt : -1;
    }

    /// <summary>Returns the index of the slot in a direction; on a border, the next one clockwise.</summary>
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
