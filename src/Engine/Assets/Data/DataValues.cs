using System.Collections;
using System.Globalization;
using System.Text.Json;
using Engine.Drawing;

namespace Engine.Assets;

/// Turns what a file says into values for the fields of the program.
sealed class DataValues(IDataContext context, TemplateTree? tree = null)
{
    static readonly Dictionary<Type, Func<DataNode, object>> simple = new()
    {
        [typeof(Vector2)] = node => Numbers(node, 2) is var n ? new Vector2(n[0], n[1]) : default,
        [typeof(Vector3)] = node => ToVector(node),
        [typeof(Vector4)] = node => Numbers(node, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default,
        [typeof(Quaternion)] = node => Angles.ToRotation(ToVector(node)),
        [typeof(Color32)] = ToColor,
    };

    internal static Vector3 ToVector(DataNode node) => Numbers(node, 3) is var n ? new Vector3(n[0], n[1], n[2]) : default;

    /// Gives what sets the fields of the target. It waits until the context has the assets that they hold.
    internal static Action Bind(object target, DataNode node, IDataContext context)
    {
        var members = new DataValues(context).ReadMembers(target.GetType(), node);
        return () =>
        {
            foreach (var (member, value) in members)
                member.Set(target, value.For([]));
        };
    }

    /// A fault costs the field, not the file: it is reported, and the field keeps what the program gave it.
    internal List<(DataMember Member, DataValue Value)> ReadMembers(Type type, DataNode node)
    {
        var members = new List<(DataMember, DataValue)>();
        foreach (var (name, value) in node.Members)
        {
            if (name == "$type")
                continue;
            if (DataMember.Find(type, name) is not { } member)
            {
                context.Report(value.Line, $"{type.Name} has no field '{name}'");
                continue;
            }
            try
            {
                members.Add((member, Read(member.Type, value)));
            }
            catch (DataException exception)
            {
                context.Report(exception.Line, $"{type.Name}.{name}: {exception.Fault}");
            }
        }
        return members;
    }

    DataValue Read(Type type, DataNode node)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return node.Kind == JsonValueKind.Null ? new DataValue(null as object) : Read(inner, node);
        if (simple.TryGetValue(type, out var read))
            return new DataValue(read(node));
        if (type.IsEnum)
            return new DataValue(ToEnum(type, node));
        if (type.IsPrimitive || type == typeof(string) || type == typeof(decimal))
            return new DataValue(ToSimple(type, node));
        if (node.Kind == JsonValueKind.Null && !type.IsValueType)
            return new DataValue(null as object);
        if (typeof(EngineObject).IsAssignableFrom(type))
            return tree?.Refer(type, node) ?? throw new DataException(node.Line, $"only templates can refer to a {type.Name}");
        if (AssetLoaders.IsAsset(type))
            return ReadAsset(type, node);
        if (type.IsArray)
            return ReadArray(type.GetElementType()!, node);
        if (type.IsGenericType && type.GetGenericTypeDefinition() is var generic && generic == typeof(Dictionary<,>))
            return ReadDictionary(type, node);
        if (typeof(IList).IsAssignableFrom(type) && type.IsGenericType)
            return ReadList(type, node);
        return ReadObject(type, node);
    }

    DataValue ReadAsset(Type type, DataNode node)
    {
        if (node.Kind != JsonValueKind.String)
            throw new DataException(node.Line, $"wants the address of a {type.Name}");
        var asset = context.Need(node.Text, type, node.Line);
        return new DataValue(_ => asset());
    }

    DataValue ReadArray(Type itemType, DataNode node)
    {
        var items = ReadItems(itemType, node);
        if (!items.All(item => item.IsShared))
            return new DataValue(Make);
        var pattern = Make([]);
        return new DataValue(_ => pattern.Clone());

        Array Make(SceneObject[] objects)
        {
            var array = Array.CreateInstance(itemType, items.Length);
            for (var i = 0; i < items.Length; i++)
                array.SetValue(items[i].For(objects), i);
            return array;
        }
    }

    DataValue ReadList(Type type, DataNode node)
    {
        var items = ReadItems(type.GetGenericArguments()[0], node);
        return new DataValue(objects =>
        {
            var list = (IList)Activator.CreateInstance(type)!;
            foreach (var item in items)
                list.Add(item.For(objects));
            return list;
        });
    }

    DataValue[] ReadItems(Type itemType, DataNode node) =>
        node.Kind == JsonValueKind.Array ? [.. node.Items.Select(item => Read(itemType, item))] : throw new DataException(node.Line, "wants a list: [ … ]");

    DataValue ReadDictionary(Type type, DataNode node)
    {
        ExpectObject(node);
        var keyType = type.GetGenericArguments()[0];
        var entries = node.Members.Select(member => (
            Key: keyType.IsEnum ? Enum.Parse(keyType, member.Name) : Convert.ChangeType(member.Name, keyType, CultureInfo.InvariantCulture),
            Value: Read(type.GetGenericArguments()[1], member.Value))).ToArray();
        return new DataValue(objects =>
        {
            var dictionary = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var (key, value) in entries)
                dictionary.Add(key, value.For(objects));
            return dictionary;
        });
    }

    DataValue ReadObject(Type declared, DataNode node)
    {
        ExpectObject(node);
        var type = node["$type"] is { } name ? DataTypes.Find(name.Text, declared, name.Line) : declared;
        if (type.IsAbstract || type.IsInterface)
            throw new DataException(node.Line, $"\"$type\" must say which kind of {type.Name} this is");
        if (!type.IsValueType && type.GetConstructor(AnyInstance, []) == null)
            throw new DataException(node.Line, $"{type.Name} can't be written in a file");
        var members = ReadMembers(type, node);
        return type.IsValueType && members.All(member => member.Value.IsShared) ? new DataValue(Make([])) : new DataValue(Make);

        object Make(SceneObject[] objects)
        {
            var made = Activator.CreateInstance(type, nonPublic: true)!;
            foreach (var (member, value) in members)
                member.Set(made, value.For(objects));
            return made;
        }
    }

    const System.Reflection.BindingFlags AnyInstance =
        System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.NonPublic;

    static void ExpectObject(DataNode node)
    {
        if (node.Kind != JsonValueKind.Object)
            throw new DataException(node.Line, "wants named values: { … }");
    }

    static object ToSimple(Type type, DataNode node)
    {
        var fits = node.Kind switch
        {
            JsonValueKind.String => type == typeof(string) || type == typeof(char),
            JsonValueKind.Number => type != typeof(string) && type != typeof(bool),
            JsonValueKind.True or JsonValueKind.False => type == typeof(bool),
            _ => false,
        };
        try
        {
            if (fits)
                return Convert.ChangeType(node.Text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
        }
        throw new DataException(node.Line, $"'{node.Text}' is no {type.Name}");
    }

    static object ToEnum(Type type, DataNode node) =>
        Enum.TryParse(type, node.Text, out var value) ? value
            : throw new DataException(node.Line, $"'{node.Text}' is none of {string.Join(", ", Enum.GetNames(type))}");

    static object ToColor(DataNode node)
    {
        var digits = node.Text.TrimStart('#');
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
            throw new DataException(node.Line, $"'{node.Text}' is no colour: write \"#RRGGBB\" or \"#RRGGBBAA\"");
        return digits.Length == 6 ? Color32.Rgb((int)value) : Color32.Rgb((int)(value >> 8)).WithAlpha((byte)value);
    }

    static float[] Numbers(DataNode node, int count)
    {
        if (node.Items.Count != count)
            throw new DataException(node.Line, $"wants {count} numbers: [ … ]");
        return [.. node.Items.Select(item => (float)ToSimple(typeof(float), item))];
    }
}
