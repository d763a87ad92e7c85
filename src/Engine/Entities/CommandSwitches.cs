/*
 * Switches components during playback; the command's number carries the state, so no values are
 * stored.
 */
namespace Engine.Entities;

sealed class CommandSwitches<T> : ICommandValues where T : struct, IEnableable
{
    public void Play(EntityWorld world, Entity entity, int on, EntityMap made)
    {
        if (world.Has<T>(entity))
            world.Switch<T>(entity, on != 0);
    }

    public void Clear() { }
}
