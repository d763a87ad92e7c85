using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Behaviour of a person whom a feature controls: stands, goes or follows as told, and fights people of the other side.</summary>
class Recruit(Npc body, Neighbours city) : Mind(body)
{
    /// <summary>Distance in metres within which people of the same side hear a fight.</summary>
    const float Hearing = 30;

    /// <summary>Distance in metres at which the person walks beside the leader.</summary>
    const float Beside = 2.2f;

    /// <summary>Distance in metres to the leader above which the person runs instead of walking.</summary>
    const float Behind = 6;

    /// <summary>Maximum distance in metres at which the person gets into the leader's vehicle.</summary>
    const float Boarding = 3.5f;

    /// <summary>Factor for the range of sight once the person has noticed an enemy.</summary>
    const float Farther = 1.3f;

    /// <summary>Seconds after which the person gives up an enemy who is out of sight.</summary>
    const double Patience = 20;

    /// <summary>Seconds for which an explosion or a car leaves the person on the ground.</summary>
    const double Fallen = 5;

    protected Neighbours City => city;

    readonly Fists fists = new(body, city, pause: 0.3);
    Gunfight? gun;

    /// <summary>Place that the person guards.</summary>
    Vector3 post = body.Place;

    /// <summary>Direction in degrees in which the person looks while guarding the place.</summary>
    float turn = body.Turn;
    Citizen? leader;
    bool runs, isAlarmed;

    /// <summary>Time at which the person last saw the enemy, in seconds on the server's clock.</summary>
    double seenAt;

    /// <summary>Time at which the person gets up from the ground, in seconds on the server's clock; null while standing.</summary>
    double? risesAt;

    /// <summary>Raised when the person begins to fight an enemy.</summary>
    internal event Action<Recruit, Foe>? Noticed;

    internal virtual Side Side { get; init; }

    /// <summary>Range of sight in metres.</summary>
    internal float Sight { get; set; } = 35;

    /// <summary>Distance in metres within which the person notices enemies from behind.</summary>
    internal float Ears { get; set; } = 7;

    /// <summary>Additional seconds between two blows with bare hands.</summary>
    internal double PauseOfBlows { set => fists.Pause = value; }

    internal Foe? Foe { get; private set; }

    /// <summary>True if the person has reached the given place and has nothing else to do.</summary>
    internal bool IsThere => Foe == null && !Body.IsGoing && leader == null && Vector3.Distance(post, Body.Place) < 1;

    internal override bool IsFighting => Foe is { Player: not null };

    internal bool IsShooting => gun is { IsShooting: true };

    /// <summary>Gives the person a gun.</summary>
    internal void Arm(WeaponProto weapon)
    {
        gun = new Gunfight(Body, city, weapon);
        Body.Arm(weapon);
    }

    /// <summary>Sends the person to a place to guard it.</summary>
    internal void Go(Vector3 to, bool runs = false, float turn = 0)
    {
        (leader, post, this.runs, this.turn) = (null, to, runs, turn);
        if (Foe == null)
            Body.Go(post, runs);
    }

    /// <summary>Lets the person follow a player, until Go is called.</summary>
    internal void Follow(Citizen whom) => leader = whom;

    /// <summary>Lets the person attack an enemy, or search for an enemy who is out of sight.</summary>
    internal void Alert(Foe foe)
    {
        if (Body.Vitals.IsDead || Foe != null || !SharesPlayers(foe) || !IsEnemy(foe))
            return;
        isAlarmed = true;
        Begin(foe);
    }

    /// <summary>Called when a client reports that a bullet has hit a car of its traffic, which the server doesn't know.</summary>
    internal void Lose(Foe foe) => gun?.Lose(foe);

    internal override void Think(double now)
    {
        if (Body.Vitals.IsDead)
            return;
        if (Body.Seat is { } seat)
        {
            if (leader?.Seat?.Vehicle != seat.Vehicle)
                seat.Free();
            return;
        }
        if (now > risesAt)
            Rise();
        if (Foe is { } old && (old.IsOutOf(Body.Scene) || now - seenAt > Patience))
            GiveUp();
        if (Foe == null && Side != Side.Nobodys && LookRound() is { } found)
            Begin(found);
        if (Foe is { } foe)
            Fight(now, foe);
        else if (risesAt != null)
            return;
        else if (leader is { } whom)
            Walk(whom);
        else if (!Body.IsGoing && Vector3.Distance(post, Body.Place) > 0.6f)
            Body.Go(post, runs);
        else if (!Body.IsGoing && MathF.Abs(Core.Angles.Difference(Body.Turn, turn)) > 5)
            Body.Face(Body.Place + Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, turn, 0))));
    }

    internal override void Suffer(Harm harm)
    {
        if (Body.Vitals.IsDead)
        {
            gun?.End();
            return;
        }
        if (harm.Kind is HarmKind.Blast or HarmKind.Crash && Body.Seat == null)
            Fall();
        if (Neighbours.Find(Body.Scene!, harm.By) is { } by)
            Alert(by);
    }

    void Fall()
    {
        risesAt = City.Now + Fallen;
        gun?.IsLying = true;
        Body.TakeOver();
        Body.Gesture(0);
        Body.Take(NpcState.Ground);
    }

    protected void Rise()
    {
        if (risesAt == null)
            return;
        risesAt = null;
        gun?.IsLying = false;
        Body.Take(NpcState.Stand);
    }

    void Begin(Foe foe)
    {
        (Foe, seenAt) = (foe, city.Now);
        Body.TakeOver();
        Body.Say(Config.ConfigEnum.Scenario.NPCCombatMode, 4);
        Noticed?.Invoke(this, foe);
        foreach (var other in Body.Scene!.Entities.Near<Npc>(Body.Place, Hearing))
            if (other.Mind is Recruit mate && mate.Side == Side && mate != this)
                mate.Alert(foe);
    }

    protected void GiveUp()
    {
        Foe = null;
        isAlarmed = false;
        gun?.End();
        Body.Gesture(0);
        Body.TellOrders(static orders => orders.TargetEntity = 0);
    }

    void Fight(double now, Foe foe)
    {
        var sees = Sees(foe);
        if (sees)
            seenAt = now;
        if (gun != null)
            gun.Go(now, foe, sees, Sight * Farther);
        else if (foe.Player is { Seat: null } player && risesAt == null)
            fists.Go(now, player);
    }

    /// <summary>Follows the leader, also into a vehicle.</summary>
    void Walk(Citizen whom)
    {
        if (!whom.IsIn(Body.Scene))
            return;
        if (whom.Seat?.Vehicle is { } car && Vector3.Distance(car.Place, Body.Place) < Boarding
            && Array.Find(car.Seats, static seat => seat is { IsTaken: false, Index: > 0 }) is { } free)
        {
            free.Take(Body);
            return;
        }
        var way = whom.Role.Place - Body.Place;
        var distance = way.Length();
        if (distance > Beside + (Body.IsGoing ? 0 : 1))
            Body.Go(whom.Role.Place - way / distance * (Beside - 0.4f), runs: distance > Behind);
        else if (Body.IsGoing)
            Body.Halt();
    }

    /// <summary>Returns the nearest visible enemy, or null.</summary>
    protected virtual Foe? LookRound()
    {
        Foe? nearest = null;
        var least = Sight;
        if (Side == Side.Rivals)
            foreach (var citizen in Body.Scene!.People)
                Consider(new Foe(citizen, null));
        foreach (var other in Body.Scene!.Entities.Near<Npc>(Body.Place, Sight))
            if (other.Mind is Recruit)
                Consider(new Foe(null, other));
        return nearest;

        void Consider(Foe foe)
        {
            var distance = Vector3.Distance(foe.Place, Body.Place);
            if (distance < least && SharesPlayers(foe) && IsEnemy(foe) && !foe.IsOutOf(Body.Scene)
                && (isAlarmed || distance < Ears || Body.IsAhead(foe.Place, degrees: 66)) && Sees(foe))
                (nearest, least) = (foe, distance);
        }
    }

    /// <summary>
    /// Tells whether somebody sees both this person and the other. Each mission has people of its own, who ignore those of other missions.
    /// </summary>
    bool SharesPlayers(Foe foe) => foe.Player is { } player ? Body.IsFor(player)
        : Body.OnlyFor == null || foe.Person!.OnlyFor is not { } others || others.Overlaps(Body.OnlyFor);

    protected virtual bool IsEnemy(Foe foe) => Side switch
    {
        Side.Rivals => foe.Player != null || foe.Person!.Mind is Recruit { Side: Side.Players },
        Side.Players => foe.Person?.Mind is Recruit { Side: Side.Rivals },
        _ => false,
    };

    protected bool Sees(Foe foe) => Vector3.Distance(foe.Place, Body.Place) < Sight * Farther && gun?.IsCovered(foe, gun.Stand) != true
        && city.Sees(Body.Scene!, gun?.Stand ?? Body.Place, foe.Place, foe.HeightAt(city.Now));
}
