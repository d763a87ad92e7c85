/*
 * Converts a tile to bytes and back by walking through its objects in a fixed order. Write and
 * Read each create an instance with only a writer or only a reader and call the same Pass methods,
 * which end in Value for raw data, Name for strings and List for counted lists. The order of these
 * calls is the file format, so adding, moving or removing one makes existing tiles unreadable.
 * Both directions build up their table of names in order of first use, so an instance serves for a
 * single tile.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Reads and writes tiles in a compact binary format, in which each name is stored only once. The same methods are used for both
/// directions, so that they can't differ.
/// </summary>
public sealed class TileFile
{
    public const string Kind = "tile";

    /// <summary>Exactly one of the reader and the writer is set, depending on the direction.</summary>
    readonly BinaryReader? reader;

    readonly BinaryWriter? writer;
    /// <summary>
    /// Used for writing: the number of each name that has been stored so far.
    /// </summary>
    readonly Dictionary<string, int> numbers = [];
    /// <summary>
    /// Used for reading: the names met so far, where the index is the number.
    /// </summary>
    readonly List<string> names = [];

    TileFile(BinaryReader? reader, BinaryWriter? writer) => (this.reader, this.writer) = (reader, writer);

    public static byte[] Write(LodInstance tile)
    {
        using var bytes = new MemoryStream();
        // The inner block ends before the bytes are copied, so the writer is flushed by then.
        using (var writer = new BinaryWriter(bytes, Encoding.UTF8, leaveOpen: true))
            new TileFile(null, writer).Pass(tile);
        return bytes.ToArray();
    }

    /// <summary>Reads a tile. Throws an <see cref="EndOfStreamException"/> if the file is incomplete.</summary>
    public static LodInstance Read(byte[] bytes)
    {
        var tile = new LodInstance();
        using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        new TileFile(reader, null).Pass(tile);
        return tile;
    }

    void Pass(LodInstance tile)
    {
        List(tile.instances, Pass);
        List(tile.colliders, Pass);
        List(tile.lights, Pass);
        List(tile.shadows, Pass);
    }

    void Pass(LodGroupInstance group)
    {
        // List needs a list that can grow, so the array goes through a temporary one. When
        // reading, it starts empty; when writing, the array is replaced by a copy with the same
        // levels.
        var levels = group.lods.ToList();
        List(levels, Pass);
        group.lods = [.. levels];
        Value(ref group.bounds);
        Value(ref group.matrix);
        Value(ref group.number);
    }

    void Pass(LodContentInstance level)
    {
        List(level.instances, Pass);
        List(level.prefabs, Pass);
        Value(ref level.screenRelativeTransitionHeight);
    }

    void Pass(EntityInstance entity)
    {
        Value(ref entity.instanceId);
        Value(ref entity.matrix);
        Name(ref entity.meshGUID);
        Value(ref entity.gpuInstanceId);
        // When writing, the count stays the same and Resize does nothing. When reading, it grows
        // the empty array to the stored length, and the loop fills its null entries by reference.
        var count = entity.materialGUID.Length;
        Value(ref count);
        Array.Resize(ref entity.materialGUID, count);
        foreach (ref var material in entity.materialGUID.AsSpan())
            Name(ref material);
        Value(ref entity.defaultMaterial);
        Value(ref entity.shadowTag);
        // A missing light map takes up just this flag. When reading, the flag is false until Value
        // overwrites it, and the object is created only if it was stored.
        var hasLight = entity.lightMapInfo != null;
        Value(ref hasLight);
        if (hasLight)
            Pass(entity.lightMapInfo ??= new LightMapInfo());
    }

    void Pass(LightMapInfo light)
    {
        Value(ref light.enableCustomLightMap);
        Name(ref light.texturePath);
        Name(ref light.dirTexturePath);
        Value(ref light.tiling);
        Value(ref light.offset);
        Value(ref light.index);
    }

    void Pass(PrefabInstance prefab)
    {
        Value(ref prefab.instanceId);
        Value(ref prefab.matrix);
        Name(ref prefab.prefabGUID);
    }

    void Pass(ColliderInstance collider)
    {
        Value(ref collider.instanceId);
        Value(ref collider.matrix);
        Name(ref collider.meshGUID);
        Value(ref collider.type);
        Value(ref collider.radius);
        Value(ref collider.height);
        Value(ref collider.layer);
        Name(ref collider.tag);
        Value(ref collider.center);
        Value(ref collider.size);
        Value(ref collider.direction);
        Value(ref collider.maxRadiusSqr);
        Value(ref collider.number);
    }

    void Pass(LightInstance light)
    {
        Value(ref light.instanceId);
        Value(ref light.matrix);
        Value(ref light.layer);
        Name(ref light.tag);
        Value(ref light.lightType);
        Value(ref light.color);
        Value(ref light.intensity);
        Value(ref light.range);
        Value(ref light.shadows);
        Value(ref light.colorTemperature);
        Value(ref light.shadowBias);
        Value(ref light.shadowRadius);
        Value(ref light.number);
    }

    /// <summary>Reads or writes a shadow. Its material isn't stored.</summary>
    void Pass(ShadowInstance shadow)
    {
        Value(ref shadow.instanceId);
        Value(ref shadow.matrix);
        Name(ref shadow.meshGUID);
        Value(ref shadow.type);
        Value(ref shadow.radius);
        Value(ref shadow.height);
        Value(ref shadow.layer);
        Name(ref shadow.tag);
        Value(ref shadow.center);
        Value(ref shadow.size);
        Value(ref shadow.direction);
        Value(ref shadow.maxRadiusSqr);
        Value(ref shadow.number);
    }

    /// <summary>
    /// Stores the count and then the items. When reading, the list must be empty at first: new
    /// items are added and then filled in place by the second pass. This needs T to be a class,
    /// because a struct would be filled as a copy and stay blank in the list.
    /// </summary>
    void List<T>(List<T> items, Action<T> pass) where T : new()
    {
        var count = items.Count;
        Value(ref count);
        if (reader != null)
        {
            items.Capacity = count;
            for (var i = 0; i < count; i++)
                items.Add(new T());
        }
        items.ForEach(pass);
    }

    /// <summary>
    /// Copies the memory of the value as it is, without any conversion. A Matrix4x4 takes 64 bytes
    /// and a bool takes one, so changing the layout of a stored struct or the type of a field
    /// changes the format.
    /// </summary>
    void Value<T>(ref T value) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(new Span<T>(ref value));
        if (writer != null)
            writer.Write(bytes);
        else
            reader!.ReadExactly(bytes);
    }

    void Name(ref string name)
    {
        // The names a, b, a are stored as 0, "a", 1, "b", 0: the text follows its number only at
        // the first use.
        var isNew = writer != null && numbers.TryAdd(name, numbers.Count);
        var number = writer != null ? numbers[name] : 0;
        Value(ref number);
        if (isNew)
            writer!.Write(name);
        if (reader == null)
            return;
        // A number equal to the count of known names announces a new one, whose text comes next.
        // It must be read here, or all following values would be shifted.
        if (number == names.Count)
            names.Add(reader.ReadString());
        name = names[number];
    }
}
