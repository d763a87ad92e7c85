using Engine.Physics;

namespace CitySim.Core;

/// <summary>
/// Solid body of an entity near the player, which blocks the player and the camera. Without an owner, it waits far below the city to be
/// reused.
/// </summary>
public sealed class CityBody : Component
{
    static int count;

    readonly Vector3 waitingPlace = new(0, -500 - 5 * count++, 0);

    public Entity Owner { get; private set; }

    /// <summary>World of the entity that owns this body.</summary>
    internal EntityWorld World { get; private set; } = null!;

    internal int Kind { get; private set; }

    internal RigidBody Body { get; private set; } = null!;

    /// <summary>
    /// Creates a body on the given layer without colliders, which the caller adds. It passes through everything on the layers in <paramref
    /// name="passes"/>.
    /// </summary>
    internal static CityBody Make(string layer, int kind, params ReadOnlySpan<string> passes)
    {
        var made = new SceneObject(layer) { Layer = Math.Max(Layers.Find(layer), 0) }.Add<CityBody>();
        made.Transform.Position = made.waitingPlace;
        made.Kind = kind;
        made.Body = made.Object.Add<RigidBody>();
        made.Body.IsKinematic = true;
        made.Body.ExcludedLayers = MaskOf(passes);
        return made;
    }

    /// <summary>Returns a bit mask of the named layers; those that this project doesn't have are left out.</summary>
    internal static int MaskOf(params ReadOnlySpan<string> layers)
    {
        var mask = 0;
        foreach (var layer in layers)
            if (Layers.Find(layer) is var number and >= 0)
                mask |= 1 << number;
        return mask;
    }

    internal void Join(EntityWorld world, Entity owner, Vector3 position, Quaternion rotation)
    {
        (World, Owner) = (world, owner);
        Transform.SetPose(position, rotation);
    }

    internal void Leave()
    {
        Owner = Entity.None;
        Transform.Position = waitingPlace;
    }
}
