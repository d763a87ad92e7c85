/*
 * Finds types by attribute in the assemblies of AssemblyPool, and creates objects through their
 * public parameterless constructors.
 */
namespace Core;

public static class ReflectionHelper
{
    public static List<Type> GetTypesByAttribute<T>(bool inherit = true) where T : Attribute =>
        [.. AssemblyPool.Instance.ExecutingTypes.Where(type => type.IsDefined(typeof(T), inherit))];

    public static object CreateInstance(Type type) => Activator.CreateInstance(type)!;
}
