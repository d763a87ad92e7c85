using Veyra.Protocol;

namespace Veyra.Server.World;

/// A world of its own, in which people meet: who is where. Its number is that of its row in the table SceneInfo.
abstract partial class Scene(Universe universe, int number, SceneTypeEnumProto kind)
{
    /// Metres from one who arrives to the next.
    internal const float Apart = 1.2f;

    readonly Dictionary<ulong, Citizen> citizens = [];
    readonly List<(ulong Entity, SceneEvent Event)> events = [];

    internal int Number => number;

    /// There is one of each.
    internal ulong Unique => (ulong)number;

    internal SceneTypeEnumProto Kind => kind;

    internal Fleet Fleet { get; } = new();

    internal IEnumerable<Citizen> Citizens => citizens.Values;

    /// All who are to be seen.
    internal IEnumerable<Citizen> People => citizens.Values.Where(static citizen => citizen.IsLoaded);

    internal void Enter(Citizen citizen)
    {
        lock (universe.Door)
        {
            if (citizen.Session.HasEnded)
                throw new RefusedException("The connection has ended.");
            citizens.Add(citizen.Entity, citizen.Session.Citizen = citizen);
        }
    }

    /// All who see somebody see what happens to him.
    internal void Show(Citizen to, SceneEvent happened) => events.Add((to.Entity, happened));

    internal bool Remove(Citizen citizen) => citizens.Remove(citizen.Entity);

    /// For who arrives. Nobody does so inside of somebody else, as long as there is room.
    internal abstract Vector3 FindFirstPlace();

    internal bool IsFree(Vector3 place) => citizens.Values.All(other => Vector3.Distance(other.Role.Place, place) > Apart * 0.8f);

    /// He walked there himself.
    internal void Put(Citizen citizen, Vector3 place, Vector3 turn, long stamp, int state)
    {
        citizen.Stand(place, turn);
        var move = citizen.Move.MoveList[0];
        move.Transform = citizen.State.Transform;
        move.MoveTimeStamp = stamp;
        move.State = state;
        citizen.TellOthers(update => update.MoveInfo = citizen.Move);
    }

    /// He is somewhere else at once. He hears of it by the message that comes back.
    internal TeleportToPointNtf Teleport(Citizen citizen, Vector3 place, Vector3 turn = default)
    {
        citizen.Seat?.Free();
        Put(citizen, place, turn, citizen.Clock.Stamp(universe.Stamp), citizen.Move.MoveList[0].State);
        citizen.Expect(within: 5);
        citizen.Way.Empty();
        return new TeleportToPointNtf { PlayerInfo = citizen.State };
    }

    internal static Protocol.Vector3 Of(Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };

    internal static Vector3 Of(Protocol.Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    internal static void Set(Protocol.Vector3 target, Vector3 value) => (target.X, target.Y, target.Z) = (value.X, value.Y, value.Z);
}
