using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

/// A line that somebody wrote.
public sealed class ChatMessageData(ChatMessageProto message)
{
    public ulong SenderRoleId { get; } = message.SenderRoleId;

    /// As he wrote it: it is shown, never looked up.
    public string Message { get; } = message.Message ?? "";

    public ulong TimeStamp { get; } = message.TimeStamp;

    public ulong MsgId { get; } = message.MsgId;

    public bool IsOwn => SenderRoleId == DataManager.Player?.BaseInfo?.RoleId;
}
