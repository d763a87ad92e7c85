namespace Veyra.Protocol;

/// What one side tells the other, without waiting for an answer. Made from the schema: `SceneCmd.TeleportFinish`.
public class Command<TMessage>(ModuleCmd module, ushort number) where TMessage : PbObj
{
    public ModuleCmd Module => module;

    public ushort Number => number;

    public bool Is(in MessageHeader header) => (header.Module, header.Command) == ((byte)module, number);
}
