using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// One of what an entity does by itself. Its body is its owner's, a model above him, or none.
public sealed class Actor(ulong id, ActorModelBase model, Engine.SceneObject? body, bool isBodyOwn)
{
    public ulong Id => id;

    public ActorModelBase Model => model;

    public Engine.SceneObject? Body => body.Alive();

    /// On which it was mounted.
    public Actor? Parent { get; private set; }

    /// Its place against the other one's stays as it was against the world.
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
