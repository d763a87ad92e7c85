/*
 * Finds the message classes by reflection, leaving out ErrorData, and creates them through their
 * constructor without parameters.
 */
using Veyra.Protocol;

namespace ProtocolTests;

static class MessageTypes
{
    /// <summary>All message types of the schema files.</summary>
    public static readonly Type[] All =
        [.. typeof(PbObj).Assembly.GetTypes()
            .Where(type => type.IsClass && type.IsAssignableTo(typeof(PbObj)) && type != typeof(ErrorData))];

    public static PbObj New(Type type) => (PbObj)Activator.CreateInstance(type)!;
}
