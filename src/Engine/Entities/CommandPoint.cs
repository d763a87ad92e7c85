namespace Engine.Entities;

/// <summary>A system that applies recorded changes at its point in the frame.</summary>
public abstract class CommandPoint : GameSystem
{
    public CommandBuffer Buffer { get; private set; } = null!;

    protected sealed override void OnCreate() => Buffer = new CommandBuffer(World);

    protected sealed override void OnUpdate() => Buffer.Playback();
}
