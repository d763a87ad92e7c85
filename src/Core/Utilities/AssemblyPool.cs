using System.Reflection;

namespace Core;

/// <summary>Lists the game's own assemblies and their types. The program sets the assemblies at its start.</summary>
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
