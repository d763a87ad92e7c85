using System.Reflection;
using System.Runtime.CompilerServices;

namespace Core;

public static class Compilation
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// Compiles all code of the assemblies on another thread. Otherwise each method holds up the frame that needs it first.
    /// Nothing of it runs, static constructors neither.
    public static Task Prepare(params Assembly[] assemblies) => Task.Run(() =>
    {
        foreach (var type in assemblies.SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.ContainsGenericParameters)
                continue;
            foreach (var method in type.GetMembers(Own).OfType<MethodBase>())
            {
                if (!method.ContainsGenericParameters && method.GetMethodBody() != null)
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
    });
}
