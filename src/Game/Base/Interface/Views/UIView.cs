using Engine.Interface;

namespace Veyra.Base.Interface;

/// The named elements of a document, found once.
public class UIView
{
    public virtual void Init(Element root) { }

    public virtual void Dispose() { }

    /// An element that the document lacks, or that is another control, stays null.
    protected T Find<T>(Element root, string name) where T : Element
    {
        var element = root.Name == name && root is T own ? own : root.Find<T>(name);
        if (element == null)
            MLog.Warning?.Log(LogModule.UI + "UI --- " + GetType().Name + " misses the " + typeof(T).Name + " '" + name + "'.");
        return element!;
    }
}
