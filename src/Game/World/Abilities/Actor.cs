using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>
/// One actor of an entity: a set of hooks that react to events. Its body is the entity's own object, a model of its own, or null.
/// </summary>
public sealed class Actor(ulong id, ActorModelBase model, Engine.SceneObject? body, bool isBodyOwn)
{
    public ulong Id => id;

    public ActorModelBase Model => model;

    public Engine.SceneObject? Body => body.Alive();

    /// <summary>The actor that this one is mounted on; null if none.</summary>
    public Actor? Parent { get; private set; }

    /// <summary>
    /// Attaches this actor to another. If it has a body of its own, the body keeps its local pose, relative to the new parent.
    /// </summary>
    internal void Mount(Actor parent)
    {
        Parent = parent;
        if (isBodyOwn)
            Body?.Transform.SetParent(parent.Body?.Transform, keepWorldPose: false);
    }

    internal void Destroy()
    {
        if (isBodyOwn)
            Body?.Destroy();
    }
}
