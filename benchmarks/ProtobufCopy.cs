/*
 * Builds a Google.Protobuf message from one of our own by reflection. Of goes through the
 * descriptor's fields and looks up members of the same name, while Value converts each content and
 * calls Of again for nested messages.
 */
using System.Collections;
using Google.Protobuf.Reflection;
using Google.Protobuf;
using Veyra.Protocol;

/// <summary>Copies the content of a message into the protocol buffer of the same name.</summary>
static class ProtobufCopy
{
    public static IMessage Of(PbObj ours, MessageDescriptor descriptor)
    {
        var theirs = (IMessage)Activator.CreateInstance(descriptor.ClrType)!;
        foreach (var field in descriptor.Fields.InDeclarationOrder())
        {
            var type = ours.GetType();
            // Looks for a field first, then a property. A missing member and a null look the same
            // here, and both leave the default.
            var value = type.GetField(field.Name)?.GetValue(ours) ?? type.GetProperty(field.Name)?.GetValue(ours);
            if (value == null)
                continue;
            if (!field.IsRepeated)
            {
                field.Accessor.SetValue(theirs, Value(value, field));
                continue;
            }
            // A repeated field has no setter, so its existing list is filled in place.
            var list = (IList)field.Accessor.GetValue(theirs);
            foreach (var element in (IEnumerable)value)
                list.Add(Value(element, field));
        }
        return theirs;
    }

    static object Value(object value, FieldDescriptor field) => value switch
    {
        PbObj message => Of(message, field.MessageType),
        Enum => Convert.ToInt32(value),
        byte[] bytes => ByteString.CopyFrom(bytes),
        _ => value,
    };
}
