/*
 * Turns the parsed nodes of a data file into field values, in two stages. ReadMembers looks up
 * each named field and lets Read choose a converter by the field's type; Read recurses into items,
 * dictionary values and nested objects, so conversion faults surface while the file is being read.
 * The outcome is a list of members with a DataValue each: either one shared value, or a function
 * that builds a fresh one for a given set of objects. Assets are requested in the first stage, but
 * their functions are only called in the second, so values that contain assets are final only
 * after loading.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using Engine.Drawing;

namespace Engine.Assets;

/// <summary>Converts the content of data files into values for fields.</summary>
sealed class DataValues(IDataContext context, TemplateTree? tree = null)
{
    /// <summary>
    /// Types written in a compact form of their own. Their results are shared, so one Curve or
    /// Gradient read here serves every object that the value is assigned to.
    /// </summary>
    static readonly Dictionary<Type, Func<DataNode, object>> simple = new()
    {
        [typeof(Vector2)] = node => new Vector2(Numbers(node, 2)),
        [typeof(Vector3)] = node => ToVector(node),
        [typeof(Vector4)] = node => new Vector4(Numbers(node, 4)),
        [typeof(Quaternion)] = node => Angles.ToRotation(ToVector(node)),
        [typeof(Matrix4x4)] = ToMatrix,
        [typeof(Color32)] = ToColor,
        [typeof(Curve)] = ToCurve,
        [typeof(Gradient)] = ToGradient,
    };

    internal static Vector3 ToVector(DataNode node) => new(Numbers(node, 3));

    /// <summary>
    /// Returns an action that sets the fields of the target. Call it once the context has loaded all assets that they refer to.
    /// </summary>
    internal static Action Bind(object target, DataNode node, IDataContext context)
    {
        // The node is converted once, here, so its faults are reported once however often the
        // returned action runs. MaterialFile runs it twice: first for the plain values, then again
        // when the textures are loaded.
        var members = new DataValues(context).ReadMembers(target.GetType(), node);
        return () =>
        {
            foreach (var (member, value) in members)
                member.Set(target, value.For([]));
        };
    }

    /// <summary>
    /// Reads the fields of an object. A field with an error is reported and keeps its default, and the rest of the file is still used.
    /// </summary>
    internal List<(DataMember Member, DataValue Value)> ReadMembers(Type type, DataNode node)
    {
        var members = new List<(DataMember, DataValue)>();
        foreach (var (name, value) in node.Members)
        {
            // ReadObject has already used this entry to choose the class; it isn't a field.
            if (name == "$type")
                continue;
            if (DataMember.Find(type, name) is not { } member)
            {
                context.Report(value.Line, $"{type.Name} has no field '{name}'{DataMember.NamesIn(type)}");
                continue;
            }
            try
            {
                members.Add((member, Read(member.Type, value)));
            }
            catch (DataException exception)
            {
                // Only the innermost named field is lost. A nested object reports its own bad
                // fields and is still made, but a bad item in a list has no handler of its own:
                // [1, "x"] for an int[] drops the whole array.
                context.Report(exception.Line, $"{type.Name}.{name}: {exception.Fault}");
            }
        }
        return members;
    }

    /// <summary>
    /// The order of the tests matters. Vector3 or Color32 would otherwise reach ReadObject as
    /// ordinary structs and be expected to have named values, which is what remains for any type
    /// that no earlier test claims.
    /// </summary>
    DataValue Read(Type type, DataNode node)
    {
        var inner = Nullable.GetUnderlyingType(type);
        // A null for a plain int is not accepted here and fails later in ToSimple. The cast to
        // object picks the constructor for shared values, since a bare null would also fit the one
        // that takes a function.
        if (node.Kind == JsonValueKind.Null && (inner != null || !type.IsValueType))
            return new DataValue(null as object);
        if (inner != null)
            return Read(inner, node);
        if (simple.TryGetValue(type, out var read))
            return new DataValue(read(node));
        if (type.IsEnum)
            return new DataValue(ToEnum(type, node.Text, node.Line));
        if (type.IsPrimitive || type == typeof(string) || type == typeof(decimal))
            return new DataValue(ToSimple(type, node));
        // Without a tree, as in Bind, such a reference is a fault; with one, the tree decides
        // which object is meant.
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
            throw new DataException(node.Line, $"expected the address of a {type.Name}");
        var asset = context.Need(node.Text, type, node.Line);
        // Calling the function is put off until the value is applied, because the asset may not be
        // loaded yet. This also makes the value unshared, so arrays and structs that contain it
        // are built late too.
        return new DataValue(_ => asset());
    }

    DataValue ReadArray(Type itemType, DataNode node)
    {
        var items = ReadItems(itemType, node);
        // An item that isn't shared, such as a texture, has to be made for each object, so the
        // whole array is rebuilt each time.
        if (!items.All(item => item.IsShared))
            return new DataValue(Make);
        // With shared items only, the array is built once and cloned for each object, so that
        // changing one object's array doesn't affect another's. A shallow copy is enough because
        // the items themselves may be shared.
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
        // Items are converted before the function is created, so a bad one throws while
        // ReadMembers can still catch and report it.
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
        node.Kind == JsonValueKind.Array ? [.. node.Items.Select(item => Read(itemType, item))]
        : throw new DataException(node.Line, "expected a list: [ … ]");

    DataValue ReadDictionary(Type type, DataNode node)
    {
        ExpectObject(node);
        var keyType = type.GetGenericArguments()[0];
        var valueType = type.GetGenericArguments()[1];
        // ToArray forces the conversion now. A lazy query would run it again for each object, and
        // throw outside the handler in ReadMembers.
        var entries = node.Members.Select(member =>
            (Key: ToKey(keyType, member.Name, member.Value.Line), Value: Read(valueType, member.Value))).ToArray();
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
        // The named class must derive from the declared type or be that type, or Find throws. Find
        // never returns an abstract class, so the next test concerns a declared type used without
        // "$type".
        var type = node["$type"] is { } name ? DataTypes.Find(name.Text, declared, name.Line) : declared;
        if (type.IsAbstract || type.IsInterface)
            throw new DataException(node.Line, $"\"$type\" must say which kind of {type.Name} this is");
        // Structs are exempt because they can be created without declaring a constructor. Classes
        // need one without parameters, but it may be private.
        if (!type.IsValueType && type.GetConstructor(AnyInstance, []) == null)
            throw new DataException(node.Line, $"{type.Name} can't be written in a file");
        var members = ReadMembers(type, node);
        // A struct is copied when it is assigned, so one boxed instance can serve all objects if
        // its members are shared too. A class instance would be the same object everywhere, so it
        // is made anew each time.
        return type.IsValueType && members.All(member => member.Value.IsShared) ? new DataValue(Make([])) : new DataValue(Make);

        object Make(SceneObject[] objects)
        {
            // Fields that the file doesn't name, or that had a fault, keep what the constructor
            // gave them. A struct stays in its box here, so that each Set changes the same
            // instance.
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
            throw new DataException(node.Line, "expected named values: { … }");
    }

    static object ToSimple(Type type, DataNode node)
    {
        // The JSON kind is checked before the text, because conversion alone would accept a quoted
        // "5" for an int or a bare 5 for a string.
        var fits = node.Kind switch
        {
            JsonValueKind.String => type == typeof(string) || type == typeof(char),
            JsonValueKind.Number => type != typeof(string) && type != typeof(bool),
            JsonValueKind.True or JsonValueKind.False => type == typeof(bool),
            _ => false,
        };
        try
        {
            // Text of the right kind can still fail: 1.5 for an int has the wrong format and 300
            // for a byte overflows. Both fall through to the same error as a wrong kind.
            if (fits)
                return Convert.ChangeType(node.Text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
        }
        throw new DataException(node.Line, $"'{node.Text}' isn't a valid {type.Name}");
    }

    /// <summary>
    /// Names are case-sensitive. Several can be joined with commas, which combines their bits.
    /// </summary>
    static object ToEnum(Type type, string name, int line) =>
        Enum.TryParse(type, name, out var value) ? value
        : throw new DataException(line, $"'{name}' isn't one of {string.Join(", ", Enum.GetNames(type))}");

    static object ToKey(Type type, string name, int line)
    {
        if (type.IsEnum)
            return ToEnum(type, name, line);
        try
        {
            // Names in JSON are always strings, so the kind check of ToSimple can't be used; "7"
            // becomes the int key 7.
            return Convert.ChangeType(name, type, CultureInfo.InvariantCulture);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            throw new DataException(line, $"the name '{name}' isn't a valid {type.Name}");
        }
    }

    /// <summary>Reads a transformation matrix from twelve numbers: three for each axis, then three for the position.</summary>
    static object ToMatrix(DataNode node) => Numbers(node, 12) is var n
        ? new Matrix4x4(n[0], n[1], n[2], 0, n[3], n[4], n[5], 0, n[6], n[7], n[8], 0, n[9], n[10], n[11], 1) : default;

    static object ToColor(DataNode node)
    {
        var digits = node.Text.TrimStart('#');
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
            throw new DataException(node.Line, $"'{node.Text}' isn't a colour: write \"#RRGGBB\" or \"#RRGGBBAA\"");
        // With eight digits the alpha is the lowest byte: "#FF800040" gives the colour 0xFF8000
        // after the shift, and the cast to byte keeps 0x40 as alpha.
        return digits.Length == 6 ? Color32.Rgb((int)value) : Color32.Rgb((int)(value >> 8)).WithAlpha((byte)value);
    }

    /// <summary>Reads a curve: [[time, value], …], or { "smooth": [[time, value], …] }.</summary>
    static object ToCurve(DataNode node)
    {
        // The object form makes the curve smooth; if it lacks "smooth", the curve gets no keys.
        var keys = node.Kind == JsonValueKind.Object ? node["smooth"] : node;
        try
        {
            return new Curve(keys == null ? [] : [.. keys.Items.Select(key => new Vector2(Numbers(key, 2)))],
                node.Kind == JsonValueKind.Object);
        }
        catch (ArgumentException exception)
        {
            // ReadMembers only catches DataException, so a complaint from the Curve constructor is
            // converted to be reported with its line.
            throw new DataException(node.Line, exception.Message);
        }
    }

    /// <summary>Reads a gradient: [[time, "#RRGGBB"], …].</summary>
    static object ToGradient(DataNode node) => new Gradient([.. node.Items.Select(key =>
        key.Items.Count == 2 && Color.TryParse(key.Items[1].Text, out var color)
            ? ((float)ToSimple(typeof(float), key.Items[0]), color)
            : throw new DataException(key.Line, "expected a time and a colour: [0.5, \"#RRGGBB\"]"))]);

    static float[] Numbers(DataNode node, int count)
    {
        if (node.Items.Count != count)
            throw new DataException(node.Line, $"expected {count} numbers: [ … ]");
        var numbers = new float[count];
        // Numbers are parsed directly, without boxing. Anything else goes to ToSimple, which
        // throws the error with the item's own line.
        for (var i = 0; i < count; i++)
            numbers[i] = node.Items[i] is { Kind: JsonValueKind.Number, Text: var text }
                && float.TryParse(text, CultureInfo.InvariantCulture, out var number)
                ? number : (float)ToSimple(typeof(float), node.Items[i]);
        return numbers;
    }
}
