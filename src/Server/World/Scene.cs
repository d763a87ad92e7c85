using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// A world of its own, in which people meet: who is where. It ends when someone says so, or when it has been empty for a while.
abstract partial class Scene(Universe universe, SceneKey key, SceneTypeEnumProto kind)
{
    /// Metres from one who arrives to the next.
    internal const float Apart = 1.2f;

    readonly Dictionary<ulong, Citizen> citizens = [];
    readonly List<(ulong Player, SceneEntity? Other, SceneEvent Event)> events = [];
    readonly List<(ulong Player, SceneEntity? Other, FrameWriter.Piece Event)> told = [];

    double lastNeeded = universe.Now;

    /// <summary>In seconds of the server's clock.</summary>
    internal double Now => universe.Now;

    internal SceneKey Key => key;

    /// Its row in the table SceneInfo.
    internal int Number => key.Number;

    /// Never used twice.
    internal ulong Unique { get; } = universe.NewScene();

    internal SceneTypeEnumProto Kind => kind;

    /// What the games of those in it are told of it.
    internal virtual SceneTypeProto Type => new() { SceneType = Kind };

    /// All that is in it beside its players.
    internal SceneEntities Entities => field ??= new(this);

    internal IEnumerable<Citizen> Citizens => citizens.Values;

    /// All who are to be seen.
    internal IEnumerable<Citizen> People => citizens.Values.Where(static citizen => citizen.IsLoaded);

    /// Null when he isn't here, or not any more.
    internal Citizen? Find(ulong entity) => citizens.GetValueOrDefault(entity);

    internal bool HasEnded { get; private set; }

    /// Of the game that is played here. Whoever comes hears all of it, and everybody does when it has changed.
    internal virtual TreasureHuntProto? Game => null;

    internal bool HasGameChanged { get; set; }

    /// Its last frame has failed.
    internal bool IsFaulty { get; set; }

    /// Ended, and the last one has left.
    internal bool IsOver => HasEnded && citizens.Count == 0;

    /// The ground for those whom the server moves.
    internal virtual Terrain Terrain => Terrain.Open;

    /// <summary>Returns whether this role may enter. Whoever may not is sent into the city.</summary>
    internal virtual bool Admits(Role role) => true;

    /// Seconds for which it stays while it is empty.
    protected virtual double Patience => 60;

    /// All go back into the city. What is in it is gone, kept seats too.
    internal void End()
    {
        HasEnded = true;
        universe.Close(this);
    }

    /// Somebody is on his way here.
    internal void Await() => lastNeeded = universe.Now;

    internal void Age()
    {
        if (citizens.Count > 0)
            Await();
        else if (universe.Now - lastNeeded > Patience)
            End();
        if (HasEnded)
            Entities.Clear();
    }

    internal void Enter(Citizen citizen)
    {
        lock (universe.Door)
        {
            if (citizen.Session.HasEnded)
                throw new RefusedException("The connection has ended.");
            if (citizens.Values.FirstOrDefault(one => one.IsAway && one.Role.Id == citizen.Role.Id) is { } body)
            {
                Remove(body);
                citizen.Vitals.Hurt(new Harm(HarmKind.Blow, body.Vitals.Most - body.Vitals.Health));
            }
            citizens.Add(citizen.Entity, citizen.Session.Citizen = citizen);
        }
    }

    /// All who see somebody see what happens to him.
    internal void Show(Citizen to, SceneEvent happened) => events.Add((to.Entity, null, happened));

    internal void Show(SceneEntity to, SceneEvent happened) => events.Add((0, to, happened));

    /// Somebody has forced a thing open.
    internal virtual void Opened(Citizen by, Thing thing) { }

    /// Somebody has fired a gun.
    internal virtual void Fired() { }

    internal bool Remove(Citizen citizen)
    {
        citizen.IsAway = false;
        return citizens.Remove(citizen.Entity);
    }

    /// Nobody fights him for whom it is over.
    internal virtual bool IsInPlay(Citizen citizen) => true;

    /// <summary>Returns whether others see this player, who has loaded the scene.</summary>
    internal virtual bool IsVisible(Citizen citizen) => true;

    /// Whoever has lost his connection leaves nothing here, unless the scene keeps his body.
    internal virtual void Lose(Citizen citizen) { }

    /// It can be seen and hurt until he is back.
    protected void Keep(Citizen citizen)
    {
        citizen.IsAway = true;
        citizens.Add(citizen.Entity, citizen);
    }

    /// The things that stand here from the beginning.
    internal void Furnish(Tables tables, ThingPlace[] things)
    {
        foreach (var thing in things)
            if (Array.Find(tables.ThingKinds, kind => kind.Id == thing.Kind) is { } kind)
                Entities.Add(new Thing(universe.NewEntity(), kind, new Vector3(thing.X, thing.Y, thing.Z), thing.Turn));
    }

    /// For who arrives. Nobody does so inside of somebody else, as long as there is room.
    internal abstract Vector3 FindFirstPlace();

    internal bool IsFree(Vector3 place) => citizens.Values.All(other => Vector3.Distance(other.Role.Place, place) > Apart * 0.8f);

    /// <summary>Returns the place, or the nearest one before or behind it where nobody stands. When all are taken, it returns the place.
    /// </summary>
    internal Vector3 FindRoomAt(Vector3 place, Vector3 turn)
    {
        // Metres to the side: whoever stands behind another one sees past him.
        const float aside = 0.7f;
        var way = Angles.ToRotation(turn);
        return new[] { 0, 1, -1, 2, -2, 3, -3, 4, -4 }.Select(step => place + Vector3.Transform(new(step % 2 == 0 ? 0 : aside, 0, step * Apart), way))
            .FirstOrDefault(IsFree, place);
    }

    /// He walked there himself.
    internal void Put(Citizen citizen, Vector3 place, Vector3 turn, long stamp, int state)
    {
        citizen.Stand(place, turn);
        citizen.Trail.Add(universe.Now, place);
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
        citizen.Trail.Clear();
        Put(citizen, place, turn, citizen.Clock.Stamp(universe.Stamp), citizen.Move.MoveList[0].State);
        citizen.Expect(within: 5);
        citizen.Way.Empty();
        return new TeleportToPointNtf { PlayerInfo = citizen.State };
    }

    internal static Protocol.Vector3 Of(Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };

    internal static Vector3 Of(Protocol.Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    internal static void Set(Protocol.Vector3 target, Vector3 value) => (target.X, target.Y, target.Z) = (value.X, value.Y, value.Z);
}
