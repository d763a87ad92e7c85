using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody asks another to join his team, or to be let in.
sealed record TeamRequest(UserBaseProto From, UserBaseProto To, bool IsApplication, ulong Team, long ValidUntil)
{
    internal InviteState State { get; set; }
}
