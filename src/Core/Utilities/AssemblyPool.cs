using System.Reflection;

namespace Core;

/// The game's own code and its types, listed once. The program that starts says what belongs to it.
public sealed class AssemblyPool : Singleton<AssemblyPool>
{
    Type[]? types;

    public Assembly[] ExecutingAssemblies
    {
        get;
        set
        {
            field = value;
            types = null;
        }
    } = [Assembly.GetEntryAssembly() ?? Assembly.GetExecutingAssembly()];

    public Type[] ExecutingTypes => types ??= [.. ExecutingAssemblies.SelectMany(static part => part.GetTypes())];
}
