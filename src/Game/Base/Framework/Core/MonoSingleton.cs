namespace Veyra.Base.Framework;

/// A component of which there is one. It lives as long as its object; the next CreateInstance finds or makes another.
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
