using System.Reflection;
using System.Runtime.CompilerServices;

namespace Core;

public static class Compilation
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Compiles all methods of the assemblies in the background. Otherwise, each method would delay the frame that first calls it. No code
    /// is run, not even static constructors.
    /// </summary>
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
