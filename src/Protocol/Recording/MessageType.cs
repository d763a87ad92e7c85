/*
 * Holds byte constants whose Push is 2, whereas MessageKind.Push is 0.
 */
namespace Veyra.Protocol;

public static class MessageType
{
    public const byte Call = 1, Push = 2;
}
