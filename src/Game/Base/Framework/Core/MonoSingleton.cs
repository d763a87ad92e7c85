namespace Veyra.Base.Framework;

/// <summary>
/// Base class of components with a single instance. If its scene object is destroyed, the next call of <see cref="CreateInstance"/> finds
/// or creates another.
/// </summary>
public abstract class MonoSingleton<T> : Behaviour where T : MonoSingleton<T>, new()
{
    protected static T? p_instance;

    public static bool IsApplicationQuitting { get; protected set; }

    public static T CreateInstance()
    {
        if (p_instance.Alive() is { } alive)
            return alive;
        p_instance = Scene.Find<T>() ?? new SceneObject(typeof(T).Name).Add<T>();
        GameLoop.Current.Quitting += static () => IsApplicationQuitting = true;
        return p_instance;
    }
}
