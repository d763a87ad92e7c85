/*
 * Message data with a preset ShowTime, which callers may override.
 */
namespace Veyra.Gameplay.Modules.UI;

public sealed class MessageTipInfo : CommonTipBase
{
    public string? senderIcon, senderName, message;

    public MessageTipInfo() => ShowTime = 7;
}
