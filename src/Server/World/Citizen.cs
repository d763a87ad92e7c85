using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Somebody who is in the city now. Belongs to the city, which guards it.
sealed class Citizen(ulong entity, Role role, UserDataProto belongings, WantedStatusProto standing, Session session)
{
    internal readonly ulong Entity = entity;
    internal readonly Session Session = session;

    /// Money, bags and wheels. Whoever changes them stores them.
    internal readonly UserDataProto Belongings = belongings;

    /// Those of whom he knows all but the latest changes.
    internal readonly HashSet<ulong> Seen = [];
    internal readonly SenderClock Clock = new();
    readonly MoveControlProto moves = new() { MoveList = { new MoveProto() } };

    /// His last action as he sent it. Null until the first.
    internal Veyra.NetModule.Action? Action;

    /// What he carries, and which of it is in his hand.
    internal readonly EquipmentCompProto Equipment = new() { ActiveWeaponCellIndex = -1, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1 };

    /// With the police and with the others.
    internal readonly WantedStatusProto Standing = standing;

    /// Numbers of the frames in which he last moved, acted, took or used something, and came to stand otherwise.
    internal ulong MovedIn, ActedIn, EquippedIn, StandingIn;

    internal long LastMove;
    internal float Allowance;
    internal bool IsLoaded;
    internal ulong Frame;

    /// The city has put him elsewhere, and he may not know it yet: his moves still tell of where he was.
    internal bool IsExpected;

    /// As it was last stored.
    internal Role Saved = role;

    internal Role Role { get; set; } = role;

    /// What the others hear of him in this frame.
    internal PlayerDataUpdate News { get; } = new() { EntityId = entity };

    /// What he hears of himself.
    internal PlayerDataUpdate OwnNews { get; } = new() { EntityId = entity };

    internal MoveProto Move => moves.MoveList[0];

    /// Where he last went and what he does there. Null until his first step.
    internal MoveControlProto? Moves => MovedIn == 0 ? null : moves;

    internal bool HasNews(ulong frame) => MovedIn == frame || ActedIn == frame || HasOwnNews(frame);

    /// What he did himself he knows already.
    internal bool HasOwnNews(ulong frame) => EquippedIn == frame || StandingIn == frame;

    internal void CollectNews(ulong frame)
    {
        News.MoveInfo = MovedIn == frame ? moves : null;
        News.Action = ActedIn == frame ? Action : null;
        News.EquipProto = OwnNews.EquipProto = EquippedIn == frame ? Equipment : null;
        News.WantedStatusInfo = OwnNews.WantedStatusInfo = StandingIn == frame ? Standing : null;
    }
}
