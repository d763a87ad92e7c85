using Veyra.Protocol;

namespace Veyra.Play.Social.Chat;

public sealed class ChatMessageData(ChatMessageProto message)
{
    public ulong SenderRoleId { get; } = message.SenderRoleId;

    /// <summary>The message as the sender wrote it. It is shown unchanged, never used as a localisation key.</summary>
    public string Message { get; } = message.Message ?? "";

    public ulong TimeStamp { get; } = message.TimeStamp;

    public ulong MsgId { get; } = message.MsgId;

    public bool IsOwn => SenderRoleId == DataManager.Player?.BaseInfo?.RoleId;
}
