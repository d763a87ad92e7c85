using Core.Logging;

namespace Core;

/// <summary>
/// Adds, finds and removes the components of an owner. No method throws; an owner without a collection has no components.
/// </summary>
public static class CompExtension
{
    public static T? AddComp<T>(this ICompOwner owner) where T : class, IComp, new() => owner.AddComp(new T());

    public static T? AddComp<T>(this ICompOwner owner, Type type) where T : class, IComp
    {
        try
        {
            return owner.AddComp((T)Activator.CreateInstance(type)!);
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.Gameplay + "CompExtension AddComp: Failed to create component of type " + type.Name + ": "
                + exception.Message);
            return null;
        }
    }

    /// <summary>
    /// Attaches and enables a component. Returns null if the owner already has one of the same class, a base class or a derived class.
    /// </summary>
    public static T? AddComp<T>(this ICompOwner owner, T component) where T : class, IComp
    {
        try
        {
            if (owner.Comps?.Add(component) != true)
                return null;
            component.Initialize(owner);
            component.Enable();
            return component;
        }
        catch (Exception exception)
        {
            owner.Comps!.Remove(component);
            MLog.Error?.Log(LogModule.Gameplay + "CompExtension AddCompInternal: Failed to add component " + typeof(T).Name + ": "
                + exception.Message);
            return null;
        }
    }

    public static T? GetComp<T>(this ICompOwner owner) where T : class => owner.Comps?.Get<T>();

    public static bool TryGetComp<T>(this ICompOwner owner, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? retComp)
        where T : class =>
        (retComp = owner.GetComp<T>()) != null;

    /// <summary>Returns whether there is a component of type T, of a base class of T or of a derived class.</summary>
    public static bool HasComp<T>(this ICompOwner owner) => owner.Comps?.Contains<T>() ?? false;

    public static T? GetOrAddComp<T>(this ICompOwner owner) where T : class, IComp, new()
    {
        if (owner.GetComp<T>() is not { } found)
            return owner.AddComp<T>();
        if (found.Owner != owner)
            found.Initialize(owner);
        found.Enable();
        return found;
    }

    public static void RemoveComp<T>(this ICompOwner owner) where T : class, IComp
    {
        if (owner.GetComp<T>() is not { } found)
            return;
        try
        {
            owner.Comps!.Remove(found);
            found.Dispose();
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.Gameplay + "CompExtension RemoveComp: Failed to remove component " + typeof(T).Name + ": "
                + exception.Message);
        }
    }
}
