using System.Reflection;

namespace Veyra.Base.Framework;

public static class SceneObjectX
{
    /// <summary>
    /// Copies an object with everything below it, beside the original. Components get the values that can be set from outside; references
    /// within the original lead to the same place in the copy.
    /// </summary>
    public static SceneObject Clone(this SceneObject obj)
    {
        var copies = new Dictionary<object, object>();
        var clone = Copy(obj, obj.Transform.Parent, isActive: false);
        foreach (var (from, to) in copies.ToArray())
            if (from is Component component and not Transform)
                CopyValues(component, (Component)to);
        clone.IsActive = obj.IsActive;
        return clone;

        SceneObject Copy(SceneObject from, Transform? parent, bool isActive)
        {
            var to = new SceneObject(from.Name, parent, isActive) { Tag = from.Tag, Layer = from.Layer };
            to.Transform.CopyFrom(from.Transform);
            (copies[from], copies[from.Transform]) = (to, to.Transform);
            foreach (var component in from.Components)
                if (component is not Transform)
                    copies[component] = to.Add(component.GetType());
            foreach (var child in from.Transform.Children)
                Copy(child.Object, to.Transform, child.Object.IsActive);
            return to;
        }

        void CopyValues(Component from, Component to)
        {
            foreach (var member in from.GetType().GetMembers(BindingFlags.Instance | BindingFlags.Public))
                if (member is FieldInfo { IsInitOnly: false } field)
                    field.SetValue(to, InCopy(field.GetValue(from)));
                else if (member is PropertyInfo { GetMethod.IsPublic: true, SetMethod.IsPublic: true } property
                    && property.GetIndexParameters().Length == 0)
                    property.SetValue(to, InCopy(property.GetValue(from)));
        }

        object? InCopy(object? value) => value != null && copies.TryGetValue(value, out var copy) ? copy : value;
    }

    /// <summary>Returns the names from the scene's root down to the object, joined with "/".</summary>
    public static string GetPath(this SceneObject obj) =>
        obj.Transform.Parent is { } parent ? $"{parent.Object.GetPath()}/{obj.Name}" : obj.Name;

    /// <summary>Sets the layer of the object and all its descendants.</summary>
    public static void SetLayerRecursive(this SceneObject o, int layer)
    {
        o.Layer = layer;
        for (var i = 0; i < o.Transform.Children.Count; i++)
            o.Transform.Children[i].Object.SetLayerRecursive(layer);
    }

    public static T GetAndAddComponent<T>(this SceneObject o) where T : Component, new() => o.GetOrAdd<T>();

    public static Component GetAndAddComponent(this SceneObject o, Type type) =>
        o.Components.FirstOrDefault(type.IsInstanceOfType) ?? o.Add(type);
}
