using Engine.Physics;

namespace CitySim.Core;

/// The solid of somebody or something near the player: he bumps into it, and his camera avoids it. Without an owner it waits
/// deep below the city for the next one of its kind.
public sealed class CityBody : Component
{
    static int count;

    readonly Vector3 waitingPlace = new(0, -500 - 5 * count++, 0);

    public Entity Owner { get; private set; }

    /// In which its owner lives.
    internal EntityWorld World { get; private set; } = null!;

    internal int Kind { get; private set; }

    internal RigidBody Body { get; private set; } = null!;

    /// Its colliders are still to be added. It goes through whatever is on the layers that it passes.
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

    /// The bits of those layers that this world has.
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
