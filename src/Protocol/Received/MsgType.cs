/*
 * Tells received messages apart: PbObjPool sets Push for callback id 0, otherwise Reply.
 */
namespace Veyra.Protocol;

public enum MsgType : byte { Close = 0, Push = 1, Reply = 2 }
