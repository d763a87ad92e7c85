namespace Veyra.Protocol;

/// <summary>
/// A message that is sent without waiting for an answer, such as <c>SceneCmd.TeleportFinish</c>. Generated from the schema.
/// </summary>
public class Command<TMessage>(ModuleCmd module, ushort number) where TMessage : PbObj
{
    public ModuleCmd Module => module;

    public ushort Number => number;

    public bool Is(in MessageHeader header) => (header.Module, header.Command) == ((byte)module, number);
}
