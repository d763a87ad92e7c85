using Engine.Animation;
using Engine.Assets;

namespace Veyra.World.Animation;

/// <summary>The variants of one NPC animation, each in a numbered slot.</summary>
public sealed class NpcAnimConfig : DataAsset
{
    public List<Slot> slots = [];

    /// <summary>Returns the animation in the slot with this number; null if none.</summary>
    public Transition? Find(int slot) => slots.Find(entry => entry.slot == slot)?.transition;

    public sealed class Slot
    {
        public int slot;
        public Transition? transition;
    }
}
