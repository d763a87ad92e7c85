using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Somebody who is in the city now.
sealed class Citizen(ulong entity, Role role, Session session)
{
    internal readonly ulong Entity = entity;
    internal readonly Session Session = session;
    internal readonly HashSet<ulong> Seen = [];
    internal readonly MoveProto Move = new();

    /// His last action as he sent it. Null until the first.
    internal Veyra.NetModule.Action? Action;

    /// Numbers of the frames in which he last moved and acted.
    internal ulong MovedIn, ActedIn;

    internal long LastMove;
    internal float Allowance;
    internal bool IsLoaded;
    internal ulong Frame;

    internal Role Role { get; set; } = role;
}
