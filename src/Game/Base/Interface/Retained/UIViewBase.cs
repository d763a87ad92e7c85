namespace RUI;

/// <summary>The components of a template that its panel uses, in the order of the view's fields.</summary>
public abstract class UIViewBase : Behaviour
{
    public List<BindComponent> components = [];

    /// <summary>Returns the component at the index, or null if it has another type.</summary>
    protected T? Part<T>(int index) where T : Component => index < components.Count ? components[index].component as T : null;
}
