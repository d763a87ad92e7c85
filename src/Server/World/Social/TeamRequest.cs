using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>An invitation to a team, or an application to join one. ValidUntil is a Unix time in seconds.</summary>
sealed record TeamRequest(UserBaseProto From, UserBaseProto To, bool IsApplication, ulong Team, long ValidUntil)
{
    internal InviteState State { get; set; }
}
