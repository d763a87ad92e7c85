/*
 * Builds a message of a given type by reflection. One random generator serves the whole filler, so
 * the order of the draws decides the result. Fill walks the fields, then the properties, which
 * hold nested messages and lead back into Fill. FillList and Value supply list elements and single
 * values, and FillList returns to Fill for elements that are messages.
 */
using System.Collections;
using System.Reflection;
using Veyra.Protocol;

namespace ProtocolTests;

/// <summary>Fills messages with random values, which are the same for the same seed.</summary>
sealed class Filler(int seed, double fullness = 0.7)
{
    readonly Random random = new(seed);

    public PbObj Fill(Type type)
    {
        var message = MessageTypes.New(type);
        foreach (var field in type.GetFields())
        {
            if (random.NextDouble() > fullness)
                continue;
            // A byte array is an IList as well, but of fixed size, so it goes on to the last
            // branch and is replaced as a whole.
            if (field.GetValue(message) is IList { IsFixedSize: false } texts)
                texts.Add(Value(typeof(string)));
            else if (field.FieldType.IsGenericType)
                FillList(field.GetValue(message)!);
            else
                field.SetValue(message, Value(field.FieldType));
        }
        foreach (var property in type.GetProperties())
            if (random.NextDouble() < fullness)
                property.SetValue(message, Fill(property.PropertyType));
        // A union only sends the member that it names, so it must name one that is set.
        if (type.GetField("EnumType") is { } union)
            union.SetValue(message, Enum.ToObject(union.FieldType, 1 + random.Next(type.GetProperties().Length)));
        return message;
    }

    void FillList(object list)
    {
        var element = list.GetType().GetGenericArguments()[0];
        var add = list.GetType().GetMethod("Add")!;
        // The upper bound is exclusive, so a list gets one or two elements.
        for (var count = random.Next(1, 3); count > 0; count--)
            add.Invoke(list, [element.IsAssignableTo(typeof(PbObj)) ? Fill(element) : Value(element)]);
    }

    object Value(Type type)
    {
        if (type.IsEnum)
            return Enum.ToObject(type, random.Next(1, 5));
        // The letter takes two bytes in UTF-8, so a text of 64 letters or more has a length field
        // of two bytes. Byte arrays fall to the last case.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => true,
            TypeCode.Int32 => random.Next(-1000, 1000),
            TypeCode.UInt32 => (uint)random.Next(),
            TypeCode.Int64 => random.NextInt64(),
            TypeCode.UInt64 => (ulong)random.NextInt64(),
            TypeCode.Single => random.NextSingle(),
            TypeCode.Double => random.NextDouble(),
            TypeCode.String => new string('ü', random.Next(100)),
            _ => new byte[random.Next(9)],
        };
    }
}
