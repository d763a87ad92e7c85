using System.Reflection;
using Veyra.Framework.Core;

namespace Veyra.Framework.Utility;

/// The program's own code and its types, listed once.
public sealed class AssemblyPool : Singleton<AssemblyPool>
{
    public Assembly ExecutingAssembly { get; } = Assembly.GetEntryAssembly() ?? Assembly.GetExecutingAssembly();

    public Type[] ExecutingTypes => field ??= ExecutingAssembly.GetTypes();
}
