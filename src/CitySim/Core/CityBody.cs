using Engine.Physics;

namespace CitySim.Core;

/// The solid of somebody or something near the player: he bumps into it, and his camera avoids it. Without an owner it waits
/// deep below the city for the next one of its kind.
public sealed class CityBody : Component
{
    static int count;

    readonly Vector3 waitingPlace = new(0, -500 - 5 * count++, 0);
    public Entity Owner { get; private set; }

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
        foreach (var other in passes)
            if (Layers.Find(other) is var number and >= 0)
                made.Body.ExcludedLayers |= 1 << number;
        return made;
    }

    internal void Join(Entity owner, Vector3 position, Quaternion rotation)
    {
        Owner = owner;
        Transform.SetPose(position, rotation);
    }

    internal void Leave()
    {
        Owner = Entity.None;
        Transform.Position = waitingPlace;
    }
}
