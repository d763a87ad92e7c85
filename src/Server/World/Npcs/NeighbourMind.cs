using static Veyra.Config.ConfigEnum;
using static Veyra.Server.World.Reaction;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Behaviour of a neighbour, which depends on the temper. Neighbours follow their habits until something happens to them, and return to
/// them afterwards.
/// </summary>
sealed partial class NeighbourMind(Npc body, Neighbours city) : Mind(body)
{
    /// <summary>Maximum seconds for which a neighbour stays startled if no client reports the end.</summary>
    const double LongestFright = 4;

    /// <summary>Seconds in which a second push or greeting counts as a repetition.</summary>
    const double Memory = 10;

    /// <summary>Seconds for which a beaten neighbour lies on the ground.</summary>
    const double Dazed = 20;

    /// <summary>Seconds for which a neighbour who was hit by a car lies on the ground.</summary>
    const double Fallen = 3;

    /// <summary>Seconds for which a neighbour goes on fighting.</summary>
    const double Rage = 25;

    /// <summary>Seconds for which a neighbour enjoys a gift.</summary>
    const double Enjoys = 5.5;

    /// <summary>Distance in metres beyond which a neighbour stops fighting a player.</summary>
    const float TooFar = 22;

    /// <summary>Distance in metres that a neighbour runs away.</summary>
    const float Flight = 26;

    /// <summary>Distance in metres that a neighbour walks away.</summary>
    const float Leaving = 9;

    /// <summary>Maximum distance in metres to a cover.</summary>
    const float ToCover = 12;

    /// <summary>Distance in metres within which a neighbour sees that a gun points at them.</summary>
    const float SeesGun = 30;

    /// <summary>Seconds for which a neighbour goes on cowering when no gun points at them any more.</summary>
    const double Trembles = 4;

    /// <summary>Health of a player below which neighbours stop hitting.</summary>
    const double Enough = 20;

    enum Mood { Habit, Startled, Busy, Going, Boxing, Hiding, Cowering, Lying, Returning }

    Mood mood;

    /// <summary>Time at which the current mood ends, in seconds on the server's clock.</summary>
    double until;

    /// <summary>Time at which a player last pushed the neighbour, in seconds on the server's clock.</summary>
    double pushedAt = double.NegativeInfinity;

    /// <summary>Time at which a player last greeted the neighbour, in seconds on the server's clock.</summary>
    double greetedAt = double.NegativeInfinity;
    Fists? fists;
    Cover? cover;

    /// <summary>Time at which the neighbour drinks a gift, in seconds on the server's clock; null for none.</summary>
    double? drinksAt;

    /// <summary>The player to whom the neighbour reacts.</summary>
    Citizen? other;

    /// <summary>The player who has startled the neighbour.</summary>
    Citizen? startler;

    /// <summary>Event to which the neighbour reacts after being startled; null for none.</summary>
    Happening? cause;

    /// <summary>Event that the neighbour will notice in a moment.</summary>
    (Happening What, Citizen Who, double Due)? noticed;

    internal override bool IsFighting => mood == Mood.Boxing;

    bool IsDown => mood == Mood.Lying || Body.Vitals.IsDead;

    double Now => city.Now;

    /// <summary>Startles the neighbour. The client that saw the event first shows the reaction, and reports when it is over.</summary>
    internal void Startle(Citizen by, Vector3 place, Happening? happening)
    {
        if (IsDown || mood is Mood.Startled or Mood.Boxing or Mood.Hiding or Mood.Cowering || Body.Seat != null)
            return;
        (startler, cause, until) = (by, happening, Now + LongestFright);
        mood = Mood.Startled;
        Body.Startle(place);
    }

    internal void Recover(Citizen by)
    {
        if (mood == Mood.Startled && startler == by)
            EndFright();
    }

    /// <summary>
    /// Lets the neighbour notice an event after a short random delay, so that a crowd doesn't turn round all at once. A startled neighbour
    /// reacts to the cause of the fright instead.
    /// </summary>
    internal void Notice(Happening happening, Citizen who, double slowest = 0.5)
    {
        if (mood == Mood.Startled && cause != null)
            return;
        if (noticed is null or { What: Happening.Dance })
            noticed = (happening, who, Now + city.Random.NextDouble() * slowest);
    }

    /// <summary>Turns the neighbour towards a noise. Seated neighbours only say something.</summary>
    internal void Look(Vector3 place)
    {
        if (!HasTime || IsDown)
            return;
        var (gesture, picture, about, seconds) = acts[LookOn];
        Body.Say(about, picture);
        if (mood == Mood.Habit && Body.IsOnSeat)
            return;
        Body.TakeOver();
        Body.Face(place);
        Body.Gesture(gesture);
        (mood, until) = (Mood.Busy, Now + seconds);
    }

    /// <summary>Chooses the reaction to an event. Ignored while the neighbour is busy with something worse.</summary>
    internal void Meet(Happening happening, Citizen who)
    {
        if (happening == Happening.Pushed)
        {
            happening = Now - pushedAt < Memory ? Happening.PushedAgain : happening;
            pushedAt = Now;
        }
        else if (happening == Happening.Greeted)
        {
            happening = Now - greetedAt < Memory ? Happening.GreetedAgain : happening;
            greetedAt = Now;
        }
        var isFleeing = mood is Mood.Going or Mood.Hiding or Mood.Cowering;
        var isAttacked = happening is Happening.Hit or Happening.ShotAt or Happening.PushedAgain;
        if (IsDown || Body.Seat != null || mood == Mood.Boxing || isFleeing && !isAttacked)
            return;
        Do(reactions[happening][(int)Body.Temper], who);
    }

    /// <summary>
    /// Reacts to damage. A neighbour beaten with fists or hit by a car gets up again after a while; one killed in another way doesn't.
    /// </summary>
    internal override void Suffer(Harm harm)
    {
        var by = Body.Scene!.Find(harm.By);
        if (Body.Vitals.IsDead && harm.Kind != HarmKind.Blow)
            return;
        if (harm.Kind == HarmKind.Crash || Body.Vitals.IsDead)
            Fall(Body.Vitals.IsDead ? Dazed : Fallen);
        else if (mood == Mood.Boxing)
        {
            other = by ?? other;
            if (Body.Vitals.Health < Body.Vitals.Most / 2 && Body.Temper is Temper.Grumpy or Temper.Proud && other != null)
                GiveUp(other);
        }
        else if (by != null)
            Meet(harm.Kind is HarmKind.Shot or HarmKind.Blast ? Happening.ShotAt : Happening.Hit, by);
    }

    /// <summary>Called when a player pulls the neighbour out of a car. The reaction follows once the neighbour has got out.</summary>
    internal void BePulledOut(Citizen by)
    {
        (mood, until, startler, cause) = (Mood.Startled, Now + 1.7, by, Happening.PulledOut);
        Body.TakeOver();
    }

    /// <summary>Shows whether the neighbour takes a gift.</summary>
    internal void Answer(Citizen giver, bool takes)
    {
        Turn(giver);
        Body.Gesture(takes ? 171 : 172);
        Body.Say(Scenario.TalkNpcRespond, takes ? 7 : 3);
        (mood, until) = (Mood.Busy, Now + (takes ? Enjoys : 1.6));
        drinksAt = takes ? Now + 1.9 : null;
    }

    /// <summary>False while a wanted player is near the neighbour's home.</summary>
    bool DaresHome => other is not { State.WantedStatusInfo.WantedLevel: > 0 } || !other.IsIn(Body.Scene)
        || Vector3.Distance(other.Role.Place, Body.Home) > Flight;

    /// <summary>True if a player can talk to the neighbour, or give something.</summary>
    internal bool HasTime => mood is Mood.Habit or Mood.Busy or Mood.Returning && Body.Seat == null;

    internal override void Think(double now)
    {
        if (noticed is { } news && now >= news.Due)
        {
            noticed = null;
            Meet(news.What, news.Who);
        }
        if (mood is Mood.Habit or Mood.Returning or Mood.Cowering && FindGunman() is { } gunman)
        {
            if (mood != Mood.Cowering)
                Meet(Happening.AimedAt, gunman);
            until = Math.Max(until, now + Trembles);
        }
        // A gift disappears from the hand when the neighbour has enjoyed it or begins something else.
        if (Body.Held != 0 && (mood != Mood.Busy || now > until))
        {
            Body.Hold(0);
            drinksAt = null;
        }
        else if (drinksAt <= now)
        {
            Body.Hold(Body.Held, isUsed: true);
            drinksAt = null;
        }
        switch (mood)
        {
            case Mood.Startled when now > until:
                EndFright();
                break;
            case Mood.Boxing:
                Spar(now);
                break;
            case Mood.Lying when now > until:
                Body.Vitals.Heal(Body.Vitals.Most / 3);
                Body.Take(NpcState.Stand);
                (mood, until) = (Mood.Busy, now + 2.5);
                break;
            case Mood.Hiding when cover != null && !Body.IsGoing:
                Body.Take(NpcState.Shelter, cover.ToProto());
                cover = null;
                break;
            case Mood.Hiding or Mood.Cowering when now > until && DaresHome:
                Body.Take(NpcState.Stand);
                GoHome();
                break;
            case Mood.Busy when now > until:
            case Mood.Going when (now > until || !Body.IsGoing) && DaresHome:
                GoHome();
                break;
            case Mood.Returning when !Body.IsGoing:
                mood = Mood.Habit;
                Body.Live(city.Stamp);
                break;
        }
    }

    internal override void Rest(double now)
    {
        noticed = null;
        if (mood == Mood.Habit && Body is { Seat: null, Kind.trafficGnerateType: NpcGenerateType.DriverNpc })
            SitInCar();
        if (Body.Seat != null || mood == Mood.Habit || mood == Mood.Lying && now <= until)
            return;
        Body.Vitals.Heal();
        Body.Take(NpcState.Stand);
        Body.PutHome(city.Stamp);
        mood = Mood.Habit;
    }

    /// <summary>Puts a driver into the car in front of the home, unless somebody else sits in it. Called while no player is near.</summary>
    void SitInCar()
    {
        foreach (var car in Body.Scene!.Entities.Near<Vehicle>(Body.Row.position, 3))
            if (car is { IsDead: false, IsAway: false, OnlyFor: null, Seats.Length: > 0 }
                && !Array.Exists(car.Seats, static seat => seat.IsTaken))
            {
                car.Seats[0].Take(Body);
                return;
            }
    }

    void EndFright()
    {
        mood = Mood.Busy;
        until = Now;
        Body.TakeOver();
        if (cause is { } happened && startler is { } by)
            Meet(happened, by);
    }

    void Do(Reaction reaction, Citizen who)
    {
        other = who;
        if (mood is Mood.Hiding or Mood.Cowering)
            Body.Take(NpcState.Stand);
        switch (reaction)
        {
            case None:
                break;
            case Fight:
                (mood, until, fists) = (Mood.Boxing, Now + Rage, new Fists(Body, city, Body.Temper == Temper.Tough ? 0 : 0.5));
                Body.TakeOver();
                Body.Say(Scenario.NPCCombatMode, 4);
                break;
            case Run:
                Flee(who.Role.Place, Flight, runs: true);
                Body.Say(Scenario.NPCEscape, 6);
                break;
            case Leave:
                Flee(who.Role.Place, Leaving, runs: false);
                Body.Say(Scenario.NPCBackoff, 3);
                break;
            case StepBack:
                Flee(who.Role.Place, 2, runs: false);
                Body.Say(Scenario.TooClose, 2);
                break;
            // A neighbour only runs to a cover that isn't much closer to the danger.
            case Hide when Body.Scene!.Terrain.FindCover(Body.Place, who.Role.Place, ToCover, cover =>
                Vector3.Distance(cover.Place, who.Role.Place) > Vector3.Distance(Body.Place, who.Role.Place) - 1.5f) is { } near:
                (mood, until, cover) = (Mood.Hiding, Now + 11, near);
                Body.Go(near.Place, runs: true);
                Body.Say(Scenario.NPCTakeCover, 6);
                break;
            case Hide:
                Flee(who.Role.Place, Leaving, runs: true);
                break;
            case Cower:
                (mood, until) = (Mood.Cowering, Now + Trembles);
                Turn(who);
                Body.Take(NpcState.Shiver);
                Body.Say(Scenario.NPCEscape, 6);
                break;
            default:
                var (gesture, picture, about, seconds) = acts[reaction];
                // Seated neighbours don't get up for a small matter.
                if (mood == Mood.Habit && Body.IsOnSeat && reaction is Greet or ShakeHead or Laugh or LookOn)
                {
                    Body.Say(about, picture);
                    break;
                }
                Turn(who);
                Body.Gesture(gesture);
                Body.Say(about, picture);
                (mood, until) = (Mood.Busy, Now + seconds);
                if (reaction == PushBack)
                    city.Strike(Body, who, Blow.Push);
                break;
        }
    }

    /// <summary>Returns the first player whose gun points at the neighbour, if the neighbour sees it; otherwise null.</summary>
    Citizen? FindGunman() => Body.State.PersonStatus!.AimEntityList is { Count: > 0 } guns && Body.Scene!.Find(guns[0]) is { } by
        && !by.Vitals.IsDead && Weapons.InHand(by) != null && Vector3.Distance(by.Role.Place, Body.Place) < SeesGun
        && Body.IsAhead(by.Role.Place, degrees: 30) && city.Sees(Body.Scene, Body.Place, by.Role.Place) ? by : null;

    void Turn(Citizen who)
    {
        Body.TakeOver();
        Body.Face(who.Role.Place);
    }

    /// <summary>Sends the neighbour away from a danger, in a direction where there is room.</summary>
    void Flee(Vector3 danger, float metres, bool runs)
    {
        var away = Body.Place - danger;
        away = away with { Y = 0 } == default ? Vector3.UnitZ : Vector3.Normalize(away with { Y = 0 });
        mood = Mood.Going;
        until = Now + (runs ? 9 : 7);
        foreach (var turn in (ReadOnlySpan<float>)[0, 45, -45, 90, -90])
        {
            var way = Vector3.Transform(away, Angles.ToRotation(new Vector3(0, turn, 0)));
            if (Body.Scene!.Terrain.TryNearest(Body.Place + way * metres, out var there) && Body.Go(there, runs))
                return;
        }
    }

    void GoHome()
    {
        mood = Mood.Returning;
        Body.Gesture(0);
        if (Body.State.MonsterInfo!.TargetEntity != 0)
            Body.TellOrders(static orders => orders.TargetEntity = 0);
        if (Vector3.Distance(Body.Home, Body.Place) > 0.3f)
            Body.Go(Body.Home, runs: false);
    }

    void Spar(double now)
    {
        if (other is not { } foe || now > until || !foe.IsIn(Body.Scene)
            || foe.Vitals.IsDead || foe.Vitals.Health <= Enough
            || foe.Seat != null || Vector3.Distance(foe.Role.Place, Body.Place) > TooFar)
        {
            Body.Gesture(0);
            Body.Say(Scenario.NPCPlayerTaunt, 4);
            (mood, until) = (Mood.Busy, now + 1.5);
            return;
        }
        fists!.Go(now, foe);
    }

    void GiveUp(Citizen winner)
    {
        mood = Mood.Busy;
        Body.Gesture(0);
        Do(Body.Temper == Temper.Proud ? Run : Leave, winner);
        if (Body.Temper == Temper.Proud)
            Body.Say(Scenario.CrimeNearby, 6);
    }

    void Fall(double seconds)
    {
        (mood, until) = (Mood.Lying, Now + seconds);
        Body.TakeOver();
        Body.Gesture(0);
        Body.Take(NpcState.Ground);
    }
}
