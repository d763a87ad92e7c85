using System.Reflection;

namespace Engine.Entities;

/// <summary>Entities read from a file, in groups that have the same components.</summary>
public sealed class EntityScene
{
    const int Magic = 0x31544E45;

    readonly byte[] bytes;

    /// <summary>Reads the header. Throws if the file is damaged or contains components that this program doesn't have.</summary>
    public EntityScene(byte[] bytes)
    {
        this.bytes = bytes;
        using var reader = Open();
        if (bytes.Length < 8 || reader.ReadInt32() != Magic)
            throw new InvalidDataException("the file isn't a scene of entities");
        Types = new ComponentType[reader.ReadInt32()];
        for (var i = 0; i < Types.Length; i++)
            Types[i] = Find(reader.ReadString());
        Start = reader.BaseStream.Position;
    }

    internal ComponentType[] Types { get; }

    internal long Start { get; }

    internal BinaryReader Open(long position = 0) => new(new MemoryStream(bytes) { Position = position });

    internal static void WriteTypes(BinaryWriter writer, ComponentType[] types)
    {
        writer.Write(Magic);
        writer.Write(types.Length);
        foreach (var type in types)
            writer.Write(NameOf(type.Type));
    }

    /// <summary>Returns the name of a type with its fields, so that a file is rejected after the fields have changed.</summary>
    static string NameOf(Type type) => type.IsGenericType
        ? $"[{NameOf(type.GetGenericArguments()[0])}"
        : $"{type.FullName}, {type.Assembly.GetName().Name}:{string.Join(' ', FieldsOf(type).Select(static field => field.Name))}";

    static FieldInfo[] FieldsOf(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);

    static ComponentType Find(string name)
    {
        var isList = name.StartsWith('[');
        var type = Type.GetType(name[(isList ? 1 : 0)..name.IndexOf(':')]);
        if (type is { IsValueType: true } && isList)
            type = typeof(Buffer<>).MakeGenericType(type);
        return type != null && typeof(IComponent).IsAssignableFrom(type) && NameOf(type) == name ? ComponentType.Of(type)
            : throw new InvalidDataException($"the scene was made for another version of the game: it has {name}");
    }
}
