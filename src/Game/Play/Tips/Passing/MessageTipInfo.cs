/*
 * Content of a tip with a sender, shown for 7 seconds unless the caller sets another ShowTime
 * afterwards.
 */
namespace Veyra.Play.Tips;

public sealed class MessageTipInfo : CommonTipBase
{
    public string? senderIcon, senderName, message;

    public MessageTipInfo() => ShowTime = 7;
}
