/*
 * Maps pairs of module and command number to the code that answers them. Most entries decode the
 * body into its message type and call a method of the session with it; Act and Move take the raw
 * bytes and read them into objects that the session keeps. A method returns the message to answer
 * with, or null if there is none to give.
 */
using Veyra.NetModule;

namespace Veyra.Server.World;

/// What the server can be asked and told. All else is not offered yet.
sealed partial class Session
{
    /// <summary>
    /// All sessions share this table, so each entry gets the session as an argument and captures
    /// nothing. Several keys may lead to one method: Logic 201 and 202 both enter the city. The
    /// reverse doesn't work: naming a key twice compiles, and the later entry silently replaces the
    /// earlier one.
    /// </summary>
    static readonly Dictionary<(ModuleCmd, int), Answer> answers = new()
    {
        [(ModuleCmd.Gateway, 1)] = static (session, body) => session.Authenticate(Read<AuthenticateUserReq>(body)),
        [(ModuleCmd.Gateway, 2)] = static (session, _) => session.GiveSign(),
        [(ModuleCmd.Gateway, 50)] = static (session, body) => session.EnterGame(Read<EnterGameReq>(body)),

        [(ModuleCmd.Logic, 1)] = static (session, _) => session.ListRoles(),
        [(ModuleCmd.Logic, 2)] = static (session, body) => session.EditRole(Read<AvatarEditReq>(body)),
        [(ModuleCmd.Logic, 178)] = Accept,
        [(ModuleCmd.Logic, 180)] = Accept,
        [(ModuleCmd.Logic, 185)] = Accept,
        [(ModuleCmd.Logic, 186)] = Accept,
        [(ModuleCmd.Logic, 201)] = static (session, _) => session.EnterCity(),
        [(ModuleCmd.Logic, 202)] = static (session, _) => session.EnterCity(),
        [(ModuleCmd.Logic, 203)] = static (session, _) => session.LeaveCity(),
        [(ModuleCmd.Logic, 220)] = static (session, body) => session.Follow(Read<FollowReq>(body)),
        [(ModuleCmd.Logic, 221)] = static (session, body) => session.Unfollow(Read<FollowReq>(body)),
        [(ModuleCmd.Logic, 222)] = static (session, _) => session.ListFollows(),
        [(ModuleCmd.Logic, 600)] = static (session, _) => session.server.City.ListPeople(),

        [(ModuleCmd.Scene, 100)] = static (session, _) => session.Rescue(),
        [(ModuleCmd.Scene, 101)] = static (session, _) => session.Rescue(),
        [(ModuleCmd.Scene, 103)] = static (session, _) => session.FinishLoading(),
        [(ModuleCmd.Scene, 1000)] = static (session, body) => session.Act(body),
        [(ModuleCmd.Scene, 1001)] = static (session, body) => session.Move(body),
        [(ModuleCmd.Scene, 1015)] = Agree,
        [(ModuleCmd.Scene, 1062)] = Accept,
        [(ModuleCmd.Scene, 1081)] = static (session, _) => session.GiveSign(),
        [(ModuleCmd.Scene, 1711)] = Accept,
        [(ModuleCmd.Scene, 1810)] = Accept,
        [(ModuleCmd.Scene, 1811)] = Accept,
        [(ModuleCmd.Scene, 1880)] = static (session, body) => session.ChangeClothes(Read<ChangePlayerClotheReq>(body)),
        [(ModuleCmd.Scene, 1942)] = static (session, body) => session.WithHand(Read<DestroyHandholdReq>(body).HandholdCellIndex, session.server.City.ThrowAway),
        [(ModuleCmd.Scene, 1943)] = static (session, body) => session.WithHand(Read<ChangeNowHandholdReq>(body).HandholdCellIndex, session.server.City.TakeInHand),
        [(ModuleCmd.Scene, 1944)] = static (session, body) => session.WithHand(Read<StartUseHandholdReq>(body).Anim, session.server.City.Use),
        [(ModuleCmd.Scene, 2301)] = static (session, body) => session.SetPassive(Read<ChangePassiveModeReq>(body)),
    };

    /// <summary>
    /// GiveSign fills and returns this one object each time, so an answer has to be serialised
    /// before the same session asks again, or it would carry the later stamp.
    /// </summary>
    readonly Pong pong = new();

    /// Nothing follows from it, since nobody has a team, a chat or a trigger yet.
    static PbObj? Accept(Session session, ReadOnlySpan<byte> body) => null;

    /// Nobody can fight yet, so everybody may keep the peace.
    static PbObj Agree(Session session, ReadOnlySpan<byte> body) => new NullRes();

    PbObj GiveSign()
    {
        // Counts milliseconds since the start of 1970 in UTC, so one second after that gives 1000.
        // The time comes from the server's clock, as the silence limit does, so both follow the
        // same source.
        pong.Stamp = server.Clock.GetUtcNow().ToUnixTimeMilliseconds();
        return pong;
    }
}
