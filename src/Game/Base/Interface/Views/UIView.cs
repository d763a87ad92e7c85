using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>The named elements of a document. They are looked up once.</summary>
public class UIView
{
    public virtual void Init(Element root) { }

    public virtual void Dispose() { }

    /// <summary>Finds an element. If it is missing or has another type, logs a warning and returns null.</summary>
    protected T Find<T>(Element root, string name) where T : Element
    {
        var element = root.Name == name && root is T own ? own : root.Find<T>(name);
        if (element == null)
            MLog.Warning?.Log(LogModule.UI + "UI --- " + GetType().Name + " misses the " + typeof(T).Name + " '" + name + "'.");
        return element!;
    }
}
