namespace Veyra.Base.Framework;

/// <summary>
/// Base class of managers that need a place in the scene. Each has a scene object named after its class; if that object is destroyed, the
/// manager counts as missing, and another one can be created.
/// </summary>
public abstract class MonoManager<T> : BaseManager<T> where T : MonoManager<T>, new()
{
    protected Transform Transform { get; } = new SceneObject(typeof(T).Name).Transform;

    private protected override bool IsAlive => !Transform.IsDestroyed;
}
