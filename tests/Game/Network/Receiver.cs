using System.Reflection;

namespace GameTests.Network;

/// Stands for any service, and notes which method a push reaches.
public class Receiver : DispatchProxy
{
    public readonly List<string> Reached = [];

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        Reached.Add($"{method!.Name} {arguments![0]!.GetType().Name}");
        return null;
    }
}
