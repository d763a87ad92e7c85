/*
 * Keeps component values for recorded commands, which refer to them by index. Entries must
 * therefore stay in place until playback is over.
 */
namespace Engine.Entities;

sealed class CommandValues<T> : ICommandValues where T : struct, IComponent
{
    readonly List<(CommandChange Change, T Value)> entries = [];

    internal int Add(CommandChange change, in T value)
    {
        entries.Add((change, value));
        return entries.Count - 1;
    }

    public void Play(EntityWorld world, Entity entity, int index, EntityMap made)
    {
        var (change, value) = entries[index];
        if (!made.IsEmpty)
            Remapping<T>.Call?.Invoke(ref value, made);
        // Set on an entity without the component does nothing, while Add works either way. Remove
        // ignores the stored value.
        if (change == CommandChange.Remove)
            world.Remove<T>(entity);
        else if (change == CommandChange.Add || world.Has<T>(entity))
            world.Add(entity, value);
    }

    public void Clear() => entries.Clear();
}
