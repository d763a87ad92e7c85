/*
 * Writes a table of component types, then one block per archetype in use: its type indices, its
 * row count and its rows. Each row starts with the entity's old index and version. Load makes new
 * entities from these blocks, maps old identities to new ones, and replaces references in a second
 * pass once the map is complete. The static Write and Read must handle the same fields in the same
 * order, since the file has no markers between them.
 */
namespace Engine.Entities;

/// <summary>Saves all entities of a world to a file and loads them again. Shared components aren't saved.</summary>
public partial class EntityWorld
{
    public byte[] Save()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var used = archetypes.Where(static archetype => archetype.Count > 0).ToArray();
        var types = used.SelectMany(static archetype => archetype.Types).Distinct().Where(static type => !type.IsShared).ToArray();
        EntityScene.WriteTypes(writer, types);
        writer.Write(used.Length);
        foreach (var archetype in used)
        {
            var own = archetype.Types.Where(static type => !type.IsShared).ToArray();
            writer.Write(own.Length);
            // Types are stored as positions in the table: an archetype with its first and third
            // type writes 2, 0, 2.
            foreach (var type in own)
                writer.Write(Array.IndexOf(types, type));
            writer.Write(archetype.Count);
            for (var i = 0; i < archetype.ChunkCount; i++)
                for (var row = 0; row < archetype[i].Count; row++)
                    Write(writer, archetype[i], row, own);
        }
        return stream.ToArray();
    }

    /// <summary>
    /// Creates the entities of a scene. Returns an entity to which all of them are linked, so that destroying it destroys them all.
    /// </summary>
    public Entity Load(EntityScene scene)
    {
        // The root is made first, so that each entity can be linked to it at once and a failed
        // load can be undone.
        var root = Create();
        Add<Buffer<LinkedEntity>>(root);
        try
        {
            using var reader = scene.Open(scene.Start);
            var map = new EntityMap();
            var made = new List<Entity>();
            for (var left = reader.ReadInt32(); left > 0; left--)
            {
                var own = new ComponentType[reader.ReadInt32()];
                for (var i = 0; i < own.Length; i++)
                    own[i] = scene.Types[reader.ReadInt32()];
                // Find compares types in order, so they are sorted by Id here, while own keeps the
                // file's order for Read. Shared components aren't saved, so the numbers are all 0.
                var archetype = Find([.. own.OrderBy(static type => type.Id)], new int[own.Length]);
                for (var rows = reader.ReadInt32(); rows > 0; rows--)
                {
                    var entity = CreateIn(archetype);
                    // Linked before its components are read, so that it is destroyed too if
                    // reading fails. The buffer is fetched each time because creating an entity
                    // ends the validity of the reference.
                    Write<Buffer<LinkedEntity>>(root).Add(new LinkedEntity(entity));
                    made.Add(entity);
                    map[new Entity(reader.ReadInt32(), reader.ReadInt32())] = entity;
                    Read(reader, slots[entity.Index], own);
                }
            }
            // Only now, because a component may refer to an entity that comes later in the file.
            foreach (var entity in made)
                Remap(entity, map);
            return root;
        }
        catch
        {
            Destroy(root);
            throw;
        }
    }

    static void Write(BinaryWriter writer, Chunk chunk, int row, ComponentType[] types)
    {
        writer.Write(chunk.Entities[row].Index);
        writer.Write(chunk.Entities[row].Version);
        foreach (var type in types)
        {
            var column = chunk.Archetype.Find(type);
            if (type.IsEnableable)
                writer.Write(chunk.GetBit(column, row));
            if (type.HasColumn)
                type.Write(writer, chunk.Columns[column]!, row);
        }
    }

    /// <summary>
    /// Fills a row that CreateIn has just added; types must be in the order of the file, not of the
    /// archetype.
    /// </summary>
    static void Read(BinaryReader reader, in Slot slot, ComponentType[] types)
    {
        foreach (var type in types)
        {
            var column = slot.Chunk!.Archetype.Find(type);
            if (type.IsEnableable)
                slot.Chunk.SetBit(column, slot.Row, reader.ReadBoolean());
            if (type.HasColumn)
                type.Read(reader, slot.Chunk.Columns[column]!, slot.Row);
        }
    }
}
