namespace Engine.Entities;

/// A place in the frame where the changes that were recorded for it are made.
public abstract class CommandPoint : GameSystem
{
    public CommandBuffer Buffer { get; private set; } = null!;

    protected sealed override void OnCreate() => Buffer = new CommandBuffer(World);

    protected sealed override void OnUpdate() => Buffer.Playback();
}
