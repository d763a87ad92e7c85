using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>
/// Draws a mesh at many fixed positions, such as trees, lamps or parked cars, with one draw call per level of detail. Positions are in
/// world space; the object's own position is ignored. Palette slots 1 and 2 take the colours of each placement.
/// </summary>
public sealed class Placements : Component
{
    internal static readonly List<Placements> Running = [];

    internal readonly List<Placement> Items = [];

    readonly List<Bounds> bounds = [];

    /// <summary>Levels of detail, from near to far.</summary>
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

    /// <summary>Adds all placements of an asset.</summary>
    public PlacementList List
    {
        set
        {
            Items.AddRange(value.Items);
            Change();
        }
    }

    public int Count => Items.Count;

    /// <summary>Increases with every change to any Placements component.</summary>
    internal static int Changes { get; private set; }

    public ref readonly Placement this[int index] => ref CollectionsMarshal.AsSpan(Items)[index];

    public void Add(in Placement placement)
    {
        Items.Add(placement);
        Change();
    }

    /// <summary>Removes a placement. The last one moves to its index.</summary>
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

    /// <summary>Returns the box around each placement in world space.</summary>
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
