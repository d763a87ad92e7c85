using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Draws a mesh at many places that don't move: trees, lamps, parked cars. All of one level go in one call.
/// Placements are in the world, whatever the object's own place. Slots 1 and 2 take their colours.
public sealed class Placements : Component
{
    internal static readonly List<Placements> Running = [];

    internal readonly List<Placement> Items = [];

    readonly List<Bounds> bounds = [];

    /// From near to far.
    public MeshLevel[] Levels
    {
        get;
        set
        {
            field = value;
            Change();
        }
    } = [];

    public Material Material { get; set; } = Material.Standard;

    public ShadowMode Shadows { get; set; }

    /// Adds all of a list that content made.
    public PlacementList List
    {
        set
        {
            Items.AddRange(value.Items);
            Change();
        }
    }

    public int Count => Items.Count;

    /// Grows with every change of any.
    internal static int Changes { get; private set; }

    public ref readonly Placement this[int index] => ref CollectionsMarshal.AsSpan(Items)[index];

    public void Add(in Placement placement)
    {
        Items.Add(placement);
        Change();
    }

    /// The last one takes its place.
    public void RemoveAt(int index)
    {
        Items[index] = Items[^1];
        Items.RemoveAt(Items.Count - 1);
        Change();
    }

    public void Clear()
    {
        Items.Clear();
        Change();
    }

    protected override void OnEnable()
    {
        Running.Add(this);
        Change();
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Change();
    }

    /// The box around each, in the world.
    internal ReadOnlySpan<Bounds> Measure()
    {
        if (bounds.Count != Items.Count && Levels.Length > 0)
        {
            var own = Levels[0].Mesh.Data.Bounds;
            foreach (ref readonly var placement in CollectionsMarshal.AsSpan(Items))
                bounds.Add(own.Transformed(Matrix4x4.CreateScale(placement.Scale)
                    * Matrix4x4.CreateRotationY(placement.Turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(placement.Position)));
        }
        return CollectionsMarshal.AsSpan(bounds);
    }

    void Change()
    {
        bounds.Clear();
        Changes++;
    }
}
