/*
 * Translates one schema entry, a name followed by a type word, into the pieces of C# that
 * TableGenerator writes for a column. The constructor takes list and map types apart and leaves
 * the element type to Describe, which knows the built-in types and the given enumeration names. An
 * unknown type ends in a FormatException with the place of the entry.
 */
using System;
using System.Collections.Generic;
using Generators.Schema;

namespace Generators.Tables;

/// <summary>A column of a table with its C# type and the code that reads it.</summary>
sealed class Column
{
    static readonly Dictionary<string, (string Type, string Read)> types = new()
    {
        ["int"] = ("int", "ReadInt"),
        ["uint"] = ("uint", "ReadUint"),
        ["long"] = ("long", "ReadLong"),
        ["ulong"] = ("ulong", "ReadUlong"),
        ["float"] = ("float", "ReadFloat"),
        ["double"] = ("double", "ReadDouble"),
        ["bool"] = ("bool", "ReadBool"),
        ["string"] = ("string", "ReadString"),
        ["asset"] = ("string", "ReadString"),
        ["Vector2"] = ("Vector2", "ReadVector2"),
        ["Vector3"] = ("Vector3", "ReadVector3"),
        ["Vector4"] = ("Vector4", "ReadVector4"),
        ["IVector2"] = ("IVector2", "ReadIVector2"),
        ["IVector3"] = ("IVector3", "ReadIVector3"),
        ["IVector4"] = ("IVector4", "ReadIVector4"),
        ["DayTime"] = ("DayTime", "ReadDayTime"),
    };

    /// <summary>
    /// C# types whose fields need no initializer; enumerations are recognised by their prefix
    /// instead.
    /// </summary>
    static readonly HashSet<string> values = new()
        { "int", "uint", "long", "ulong", "float", "double", "bool", "Vector2", "Vector3", "Vector4" };

    public Column(SchemaEntry entry, HashSet<string> enumerations)
    {
        Name = entry[0];
        var type = entry[1];
        // Cuts out the element type: "list<int>" has 9 characters, so 3 are taken from index 5.
        // Describe knows no lists or maps, so they can't be nested.
        if (type.StartsWith("list<", StringComparison.Ordinal))
        {
            var (element, read) = Describe(type.Substring(5, type.Length - 6));
            Type = $"List<{element}>";
            ReadCall = $"decoder.ReadList(static decoder => {read})";
        }
        else if (type.StartsWith("map<int,", StringComparison.Ordinal))
        {
            // "map<int,float>" has 14 characters, so 5 are taken from index 8. The type can't
            // contain a space, because entries are split at spaces.
            var (value, read) = Describe(type.Substring(8, type.Length - 9));
            Type = $"Dictionary<int, {value}>";
            ReadCall = $"decoder.ReadMap(static decoder => {read})";
        }
        else
            (Type, ReadCall) = Describe(type);
        IsReference = !values.Contains(Type) && !Type.StartsWith("ConfigEnum.", StringComparison.Ordinal);

        (string Type, string Read) Describe(string word)
        {
            if (types.TryGetValue(word, out var known))
                return (known.Type, $"decoder.{known.Read}()");
            // Enumeration values are read as an int and cast.
            if (enumerations.Contains(word))
                return ($"ConfigEnum.{word}", $"(ConfigEnum.{word})decoder.ReadInt()");
            throw entry.Fault($"column '{entry[0]}' has the unknown type '{word}'.");
        }
    }

    public string Name { get; }

    public string Type { get; }

    public string ReadCall { get; }

    public bool IsReference { get; }
}
