using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// Slots in a ring, the first straight up and the others clockwise. Where a pointer lies from the middle says which one it
/// means, whatever it hits there.
sealed class WheelRing
{
    readonly Element ring, middle;
    readonly MButton[] slots;
    int pointedAt = -1;

    /// Over what lies in the middle nothing is chosen.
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

    /// -1 beside the ring.
    internal int Find(PointerEvent e)
    {
        var way = e.LocalPosition - ring.Box.Size / 2;
        return way.Length() < middle.Box.Width / 2 || way.Length() > ring.Box.Width / 2 ? -1 : SlotAt(way, slots.Length);
    }

    /// The right stick of a gamepad points at a slot, and south takes it. Gives the one that is taken now, or -1.
    internal int ReadPad()
    {
        const float pushed = 0.6f;
        if (Devices.PadInHand is not { RightStick: var way })
            return -1;
        if (way.Length() > pushed)
        {
            PointAt(SlotAt(way with { Y = -way.Y }, slots.Length));
            // Else south would press what the cross has chosen.
            Focus.Set(null);
        }
        return Focus.Current == null && Devices.IsPressed(Key.Enter) ? pointedAt : -1;
    }

    /// On the border between two it is the next one.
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
