namespace Engine.Drawing;

/// Draws a mesh at many places that don't move: trees, lamps, parked cars. All of one level go in one call.
/// Placements are in the world, whatever the object's own place. Slots 1 and 2 take their colours.
public sealed class Placements : Component
{
    internal static readonly List<Placements> Running = [];

    internal readonly List<Placement> Items = [];

    /// From near to far.
    public MeshLevel[] Levels { get; set; } = [];

    public Material Material { get; set; } = Material.Standard;

    public ShadowMode Shadows { get; set; }

    /// Adds all of a list that content made.
    public PlacementList List
    {
        set
        {
            Items.AddRange(value.Items);
            Changes++;
        }
    }

    public int Count => Items.Count;

    /// Grows with every change of any.
    internal static int Changes { get; private set; }

    public ref readonly Placement this[int index] => ref System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Items)[index];

    public void Add(in Placement placement)
    {
        Items.Add(placement);
        Changes++;
    }

    /// The last one takes its place.
    public void RemoveAt(int index)
    {
        Items[index] = Items[^1];
        Items.RemoveAt(Items.Count - 1);
        Changes++;
    }

    public void Clear()
    {
        Items.Clear();
        Changes++;
    }

    protected override void OnEnable()
    {
        Running.Add(this);
        Changes++;
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Changes++;
    }
}
