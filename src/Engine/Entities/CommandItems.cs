/*
 * Keeps the items that one thread appends to buffers; each command holds an item's index until
 * Clear.
 */
namespace Engine.Entities;

sealed class CommandItems<T> : ICommandValues where T : struct
{
    readonly List<T> items = [];

    internal int Add(in T item)
    {
        items.Add(item);
        return items.Count - 1;
    }

    public void Play(EntityWorld world, Entity entity, int index, EntityMap made)
    {
        if (!world.Has<Buffer<T>>(entity))
            return;
        var item = items[index];
        // Replaces entities promised by the command buffer with the created ones, in a local copy.
        Remapping<T>.Call?.Invoke(ref item, made);
        world.Write<Buffer<T>>(entity).Add(item);
    }

    public void Clear() => items.Clear();
}
