namespace RUI;

/// The parts of a template that its screen needs, in the order of the fields.
public abstract class UIViewBase : Behaviour
{
    public List<BindComponent> components = [];

    /// Null when another kind of part stands there.
    protected T? Part<T>(int index) where T : Component => index < components.Count ? components[index].component as T : null;
}
