using Engine.Animation;
using Engine.Assets;

namespace Veyra.World.Animation;

/// One movement in its variants, each in a numbered slot.
public sealed class NpcAnimConfig : DataAsset
{
    public List<Slot> slots = [];

    /// The first of this number.
    public Transition? Find(int slot) => slots.Find(entry => entry.slot == slot)?.transition;

    public sealed class Slot
    {
        public int slot;
        public Transition? transition;
    }
}
