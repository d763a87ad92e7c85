/*
 * Stores entities in chunks that belong to archetypes, one for each combination of component types
 * and shared value numbers. The slots table leads from an entity's index to its chunk and row, so
 * each step that moves a row must also update the slot. Adding or removing a component finds the
 * target archetype, moves the row there with Move, and lets Close repair the slot of the entity
 * that filled the gap. CheckStructure blocks such changes while rows are being read.
 */
namespace Engine.Entities;

/// <summary>Holds entities, their components and the systems that work on them. Main thread only, apart from jobs.</summary>
public sealed partial class EntityWorld
{
    readonly List<Archetype> archetypes = [];
    readonly Dictionary<ComponentType, ISharedValues> sharedValues = [];
    readonly Stack<int> freeSlots = [];
    readonly EntityMap copies = new();
    readonly Archetype empty;
    Slot[] slots = new Slot[64];
    /// <summary>
    /// Starts at 1 because index 0 stands for Entity.None and is never given out.
    /// </summary>
    int slotCount = 1;
    int readers;

    struct Slot
    {
        public Chunk? Chunk;
        public int Row;
        public int Version;

        /// <summary>Whether the entity is destroyed and only waits for the removal of its cleanup components.</summary>
        public bool IsDestroyed;
    }

    internal List<Archetype> Archetypes => archetypes;

    /// <summary>Incremented with each run of a system. Chunks store it to tell what has changed since.</summary>
    internal uint Version { get; private set; } = 1;

    internal bool IsParallel { get; private set; }

    /// <summary>Number of existing entities, including templates.</summary>
    public int Count => slotCount - 1 - freeSlots.Count;

    /// <summary>
    /// The cast to uint also rejects negative indices. After 5:1 is removed and its slot reused as
    /// 5:2, the old 5:1 no longer matches. A destroyed entity that still has cleanup components
    /// does exist here.
    /// </summary>
    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)slotCount && slots[entity.Index] is { Chunk: not null } slot && slot.Version == entity.Version;

    /// <summary>Creates a query for code outside of systems.</summary>
    public Query Query() => new(this, null);

    public Entity Create() => CreateIn(empty);

    /// <summary>Creates a copy of an entity with all its components, and of all entities that are linked to it.</summary>
    public Entity Instantiate(Entity original)
    {
        CheckStructure();
        // The map is reused by each call, so pairs from the last one must go. All copies are made
        // before any Remap, so that references within the group find their counterparts.
        copies.Clear();
        var copy = CopyOne(original);
        if (!TryRead<Buffer<LinkedEntity>>(original, out var linked))
        {
            Remap(copy, copies);
            return copy;
        }
        foreach (var member in linked.Span)
            if (member.Entity != original)
                CopyOne(member.Entity);
        Remap(copy, copies);
        // Relies on the copy's links having been remapped just above: they must lead to the copied
        // members, not to the originals.
        foreach (var member in Read<Buffer<LinkedEntity>>(copy).Span)
            if (member.Entity != copy)
                Remap(member.Entity, copies);
        return copy;
    }

    /// <summary>Destroys an entity and all entities that are linked to it. Does nothing if it no longer exists.</summary>
    public void Destroy(Entity entity)
    {
        CheckStructure();
        if (!Exists(entity))
            return;
        // The links are read again in each round, because destroying a member can move rows or
        // change this buffer. A link to the entity itself is only dropped.
        while (TryRead<Buffer<LinkedEntity>>(entity, out var linked) && linked.Count > 0)
        {
            var member = linked[linked.Count - 1].Entity;
            Write<Buffer<LinkedEntity>>(entity).RemoveAt(linked.Count - 1);
            if (member != entity)
                Destroy(member);
        }
        var archetype = slots[entity.Index].Chunk!.Archetype;
        if (Array.Exists(archetype.Types, type => type.IsCleanup))
        {
            // The slot stays in use until Remove takes the last cleanup component. Destroying the
            // entity again changes nothing, because Move returns if the archetype is the same.
            slots[entity.Index].IsDestroyed = true;
            Move(entity, Find(archetype, type => type.IsCleanup));
        }
        else
            Remove(entity);
    }

    /// <summary>Adds the component, or sets its value if the entity has it already.</summary>
    public void Add<T>(Entity entity, in T value = default) where T : struct, IComponent
    {
        var type = ComponentType.Of<T>();
        var archetype = Place(entity).Chunk!.Archetype;
        var at = archetype.Find(type);
        var number = type.IsShared ? NumberOf(value) : 0;
        // A different shared value means a different archetype: going from number 2 to 3 moves the
        // row. Setting a component the entity already has moves nothing, so it is allowed in a
        // loop over rows.
        if (at < 0 || archetype.Shared[at] != number)
        {
            CheckStructure();
            if (!archetype.WithMore.TryGetValue((type, number), out var target))
                archetype.WithMore[(type, number)] = target = FindWith(archetype, type, number);
            Move(entity, target);
        }
        // Comes after the move, because Write looks up the entity's current row.
        if (type.HasColumn)
            Write<T>(entity) = value;
    }

    public void Remove<T>(Entity entity) where T : struct, IComponent
    {
        var type = ComponentType.Of<T>();
        var archetype = Place(entity).Chunk!.Archetype;
        if (archetype.Find(type) < 0)
            return;
        CheckStructure();
        // A destroyed entity with only this component left has nothing more to wait for, so its
        // slot is freed.
        if (slots[entity.Index].IsDestroyed && archetype.Types.Length == 1)
        {
            Remove(entity);
            return;
        }
        if (!archetype.WithLess.TryGetValue(type, out var target))
            archetype.WithLess[type] = target = Find(archetype, other => other != type);
        Move(entity, target);
    }

    internal int NumberOf<T>(in T value) where T : struct, IComponent => SharedOf<T>().NumberOf(value);

    /// <summary>
    /// Creates the store of a type on first use. Numbers come from this world's store, so they mean
    /// nothing in another world.
    /// </summary>
    internal SharedValues<T> SharedOf<T>() where T : struct, IComponent
    {
        var type = ComponentType.Of<T>();
        if (!sharedValues.TryGetValue(type, out var values))
            sharedValues[type] = values = type.NewSharedValues();
        return (SharedValues<T>)values;
    }

    /// <summary>Forbids changes that move rows until <see cref="EndRows"/> is called. Calls may be nested.</summary>
    internal void BeginRows() => readers++;

    /// <summary>
    /// Must follow each BeginRows, even after an exception, or CheckStructure would reject all
    /// later changes.
    /// </summary>
    internal void EndRows() => readers--;

    /// <summary>Replaces all references to entities in the components of one entity, after a copy or a load.</summary>
    internal void Remap(Entity entity, EntityMap map)
    {
        var (chunk, row) = (slots[entity.Index].Chunk!, slots[entity.Index].Row);
        for (var i = 0; i < chunk.Columns.Length; i++)
            if (chunk.Columns[i] is { } column)
                chunk.Archetype.Types[i].Remap(column, row, map);
    }

    void CheckStructure()
    {
        if (readers > 0)
            throw new InvalidOperationException("Inside a job or a loop over rows, entities can't be created, destroyed or given other "
                + $"components: record the change in a {nameof(CommandBuffer)}.");
    }

    /// <summary>
    /// Takes a freed index if there is one, otherwise the next new one; the table doubles when
    /// full, from 64 to 128 slots.
    /// </summary>
    Entity CreateIn(Archetype archetype)
    {
        CheckStructure();
        if (!freeSlots.TryPop(out var index))
        {
            index = slotCount++;
            if (index == slots.Length)
                Array.Resize(ref slots, slots.Length * 2);
        }
        // Taken after the resize, since a reference into the old array would miss the change. The
        // version goes up with each use, so the first entity in a slot has version 1.
        ref var slot = ref slots[index];
        var entity = new Entity(index, ++slot.Version);
        slot.Chunk = archetype.AddRow(entity, out slot.Row);
        slot.Chunk.Touch(Version);
        return entity;
    }

    /// <summary>
    /// Copies one entity without its cleanup components and TemplateTag, so a copy of a template
    /// isn't a template. The reduced archetype is cached in Instances. References still point to
    /// the originals until the caller runs Remap.
    /// </summary>
    Entity CopyOne(Entity original)
    {
        var from = Place(original);
        var archetype = from.Chunk!.Archetype;
        archetype.Instances ??= Find(archetype, type => !type.IsCleanup && type != ComponentType.Of<TemplateTag>());
        var copy = CreateIn(archetype.Instances);
        copies[original] = copy;
        var to = slots[copy.Index];
        for (var i = 0; i < archetype.Instances.Types.Length; i++)
        {
            var type = archetype.Instances.Types[i];
            var source = archetype.Find(type);
            if (to.Chunk!.Columns[i] is { } column)
                type.Copy(from.Chunk.Columns[source]!, from.Row, column, to.Row);
            if (type.IsEnableable)
                to.Chunk.SetBit(i, to.Row, from.Chunk.GetBit(source, from.Row));
        }
        return copy;
    }

    /// <summary>
    /// Carries over the components that both archetypes have; others are dropped, or cleared if
    /// new.
    /// </summary>
    void Move(Entity entity, Archetype target)
    {
        ref var slot = ref slots[entity.Index];
        var (from, fromRow) = (slot.Chunk!, slot.Row);
        if (from.Archetype == target)
            return;
        var to = target.AddRow(entity, out var row);
        for (var i = 0; i < target.Types.Length; i++)
        {
            var type = target.Types[i];
            var source = from.Archetype.Find(type);
            if (to.Columns[i] is { } column)
                if (source >= 0)
                    type.Move(from.Columns[source]!, fromRow, column, row);
                else
                    type.Clear(column, row);
            // A component that is new to the entity starts enabled; others keep their state.
            if (type.IsEnableable)
                to.SetBit(i, row, source < 0 || from.GetBit(source, fromRow));
        }
        to.Touch(Version);
        (slot.Chunk, slot.Row) = (to, row);
        // Must come last: it gives up the old row, which the loop above still reads.
        Close(from, fromRow);
    }

    /// <summary>
    /// Leaves the version in the slot, so that CreateIn can raise it and old references stay
    /// invalid.
    /// </summary>
    void Remove(Entity entity)
    {
        ref var slot = ref slots[entity.Index];
        Close(slot.Chunk!, slot.Row);
        slot.Chunk = null;
        slot.IsDestroyed = false;
        freeSlots.Push(entity.Index);
    }

    /// <summary>
    /// Gives up a row. If RemoveRow reports an entity that now fills it, that entity's slot is
    /// pointed here; otherwise later access would use its former row.
    /// </summary>
    void Close(Chunk chunk, int row)
    {
        var moved = chunk.Archetype.RemoveRow(chunk, row, Version);
        if (!moved.IsNone)
            (slots[moved.Index].Chunk, slots[moved.Index].Row) = (chunk, row);
    }

    /// <summary>
    /// Drops an existing entry of the type first, which is how a shared number gets replaced.
    /// Sorting pairs keeps each number with its type: adding Id 3 to 2 and 5 gives 2, 3, 5.
    /// </summary>
    Archetype FindWith(Archetype archetype, ComponentType type, int number)
    {
        var parts = archetype.Types.Zip(archetype.Shared).Where(part => part.First != type).Append((type, number))
            .OrderBy(part => part.Item1.Id).ToArray();
        return Find([.. parts.Select(part => part.Item1)], [.. parts.Select(part => part.Item2)]);
    }

    /// <summary>
    /// Needs no sorting, because filtering keeps the order.
    /// </summary>
    Archetype Find(Archetype archetype, Func<ComponentType, bool> filter)
    {
        var parts = archetype.Types.Zip(archetype.Shared).Where(part => filter(part.First)).ToArray();
        return Find([.. parts.Select(part => part.First)], [.. parts.Select(part => part.Second)]);
    }

    /// <summary>
    /// Types must be sorted by Id, with shared holding a number for each, 0 if the type isn't
    /// shared. Another order would create a second archetype for the same set.
    /// </summary>
    Archetype Find(ComponentType[] types, int[] shared)
    {
        foreach (var archetype in archetypes)
            if (archetype.Types.AsSpan().SequenceEqual(types) && archetype.Shared.AsSpan().SequenceEqual(shared))
                return archetype;
        archetypes.Add(new Archetype(types, shared));
        return archetypes[^1];
    }
}
