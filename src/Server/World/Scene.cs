using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>A world of its own, in which players meet. It ends when a feature ends it, or when it has been empty for a while.</summary>
abstract partial class Scene(Universe universe, SceneKey key, SceneTypeEnumProto kind)
{
    /// <summary>Metres between the places of two arriving players.</summary>
    internal const float Apart = 1.2f;

    readonly Dictionary<ulong, Citizen> citizens = [];

    /// <summary>Events of this frame. Each concerns either a player, given by entity id, or the entity in <c>Other</c>.</summary>
    readonly List<(ulong Player, SceneEntity? Other, SceneEvent Event)> events = [];

    /// <summary>Serialised events of this frame.</summary>
    readonly List<(ulong Player, SceneEntity? Other, FrameWriter.Piece Event)> told = [];

    /// <summary>Time on the server's clock, in seconds, at which somebody was last here or on the way.</summary>
    double lastNeeded = universe.Now;

    /// <summary>Current time on the server's clock, in seconds.</summary>
    internal double Now => universe.Now;

    internal SceneKey Key => key;

    /// <summary>Row of the table SceneInfo.</summary>
    internal int Number => key.Number;

    /// <summary>A number that no other scene ever gets.</summary>
    internal ulong Unique { get; } = universe.NewScene();

    internal SceneTypeEnumProto Kind => kind;

    /// <summary>Description of the scene for its clients.</summary>
    internal virtual SceneTypeProto Type => new() { SceneType = Kind };

    /// <summary>Everything in the scene except players.</summary>
    internal SceneEntities Entities => field ??= new(this);

    internal IEnumerable<Citizen> Citizens => citizens.Values;

    /// <summary>Players who have loaded the scene.</summary>
    internal IEnumerable<Citizen> People => citizens.Values.Where(static citizen => citizen.IsLoaded);

    /// <summary>Returns null if the player isn't in this scene.</summary>
    internal Citizen? Find(ulong entity) => citizens.GetValueOrDefault(entity);

    internal bool HasEnded { get; private set; }

    /// <summary>State of the match that is played here. Clients get it when they enter, and whenever it has changed.</summary>
    internal virtual TreasureHuntProto? Game => null;

    internal bool HasGameChanged { get; set; }

    /// <summary>True if the last frame threw an exception.</summary>
    internal bool IsFaulty { get; set; }

    /// <summary>True if the scene has ended and the last player has left.</summary>
    internal bool IsOver => HasEnded && citizens.Count == 0;

    /// <summary>The terrain for people whom the server moves.</summary>
    internal virtual Terrain Terrain => Terrain.Open;

    /// <summary>
    /// Returns the lowest and the highest ground around a place, see <see cref="Ground.Around"/>. Null in rooms, and outside of the city.
    /// </summary>
    internal (float Lowest, float Highest)? GroundAround(Vector3 place, float metres = 0) =>
        Terrain == universe.City.Terrain ? universe.Ground.Around(place, metres) : null;

    /// <summary>Tells whether a role may enter. Roles that may not are sent into the city.</summary>
    internal virtual bool Admits(Role role) => true;

    /// <summary>Seconds for which the scene stays when it is empty.</summary>
    protected virtual double Patience => 60;

    /// <summary>Ends the scene and sends its players back into the city. Everything in it is lost, including reserved seats.</summary>
    internal void End()
    {
        HasEnded = true;
        universe.Close(this);
    }

    /// <summary>Keeps the empty scene alive, since a player is on the way.</summary>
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
            var before = universe.FindBefore(citizen.Role);
            if (citizens.Values.FirstOrDefault(one => one.Role.Id == citizen.Role.Id) is { } body)
            {
                Remove(body);
                before = new Past(body, before?.Until ?? Now);
            }
            if (before != null)
                citizen.GoOn(before);
            citizens.Add(citizen.Entity, citizen.Session.Citizen = citizen);
        }
    }

    /// <summary>Shows an event to all clients that see this player.</summary>
    internal void Show(Citizen to, SceneEvent happened) => events.Add((to.Entity, null, happened));

    internal void Show(SceneEntity to, SceneEvent happened) => events.Add((0, to, happened));

    /// <summary>Called when a player has forced a thing open.</summary>
    internal virtual void Opened(Citizen by, Thing thing) { }

    /// <summary>Called when a player has fired a gun.</summary>
    internal virtual void Fired() { }

    internal bool Remove(Citizen citizen)
    {
        citizen.IsAway = false;
        return citizens.Remove(citizen.Entity);
    }

    /// <summary>Tells whether a player can get to a place by walking, however long it takes.</summary>
    internal virtual bool CanReach(Citizen citizen, Vector3 place) => true;

    /// <summary>
    /// Tells whether enemies may attack a player, and the player may use things: false if the match is over for this player.
    /// </summary>
    internal virtual bool IsInPlay(Citizen citizen) => true;

    /// <summary>Tells whether others see a player who has loaded the scene.</summary>
    internal virtual bool IsVisible(Citizen citizen) => true;

    /// <summary>Called when a player has lost the connection. Normally the player disappears; some scenes keep the body.</summary>
    internal virtual void Lose(Citizen citizen) { }

    /// <summary>Returns how the player's last visit ended, if it was to this scene and ended a moment ago. Null otherwise.</summary>
    internal Past? FindBefore(Role role) => universe.FindBefore(role) is { } before && before.Scene == Unique ? before : null;

    /// <summary>Keeps the body of a player without a connection. It can be seen and hurt until the player returns.</summary>
    protected void Keep(Citizen citizen)
    {
        citizen.IsAway = true;
        citizens.Add(citizen.Entity, citizen);
    }

    /// <summary>Adds the usable things that the scene has from the beginning.</summary>
    internal void Furnish(Tables tables, ThingPlace[] things)
    {
        foreach (var thing in things)
            if (Array.Find(tables.ThingKinds, kind => kind.Id == thing.Kind) is { } kind)
                Entities.Add(new Thing(universe.NewEntity(), kind, new Vector3(thing.X, thing.Y, thing.Z), thing.Turn));
    }

    /// <summary>Returns a free place for an arriving player, or any if all are taken.</summary>
    internal abstract Vector3 FindFirstPlace();

    internal bool IsFree(Vector3 place) => citizens.Values.All(other => Vector3.Distance(other.Role.Place, place) > Apart * 0.8f);

    /// <summary>
    /// Returns the place, or the nearest one before or behind it where nobody stands. If all are taken, returns the place itself.
    /// </summary>
    internal Vector3 FindRoomAt(Vector3 place, Vector3 turn)
    {
        // Offset to the side in metres, so that a player who stands behind another can see past.
        const float aside = 0.7f;
        var way = Angles.ToRotation(turn);
        return new[] { 0, 1, -1, 2, -2, 3, -3, 4, -4 }
            .Select(step => place + Vector3.Transform(new(step % 2 == 0 ? 0 : aside, 0, step * Apart), way))
            .FirstOrDefault(IsFree, place);
    }

    /// <summary>Moves a player to the position that the client has reported.</summary>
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

    /// <summary>Moves a player at once. The caller sends the returned message to the player's client.</summary>
    internal TeleportToPointNtf Teleport(Citizen citizen, Vector3 place, Vector3 turn = default)
    {
        if (citizen.Seat is { } seat)
        {
            seat.Vehicle.LeftAt = universe.Now;
            seat.Free();
        }
        citizen.Trail.Clear();
        Put(citizen, place, turn, citizen.Clock.Stamp(universe.Stamp), citizen.Move.MoveList[0].State);
        citizen.Expect(within: 5);
        universe.Ways.Empty(citizen.Role.Id);
        Teleported(citizen);
        return new TeleportToPointNtf { PlayerInfo = citizen.State };
    }

    protected virtual void Teleported(Citizen citizen) { }

    internal static Protocol.Vector3 Of(Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };

    internal static Vector3 Of(Protocol.Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    internal static void Set(Protocol.Vector3 target, Vector3 value) => (target.X, target.Y, target.Z) = (value.X, value.Y, value.Z);
}
