using System.Reflection;
using Veyra.NetModule;

namespace ProtocolTests;

static class MessageTypes
{
    public static readonly Type[] All =
        [.. typeof(PbObj).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(PbObj)))];

    public static PbObj New(string name) => (PbObj)Activator.CreateInstance(All.Single(type => type.Name == name))!;

    public static object Clone(object message)
    {
        var copy = Activator.CreateInstance(message.GetType())!;
        message.GetType().GetMethod("CloneFrom", BindingFlags.Public | BindingFlags.Instance)!.Invoke(copy, [message]);
        return copy;
    }
}
