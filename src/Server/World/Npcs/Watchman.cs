using static Veyra.Config.ConfigEnum;

namespace Veyra.Server.World;

/// One of the gang in the yard. He warns whoever comes close, goes to see what makes a noise, and runs when he has had enough.
sealed class Watchman(Npc body, Neighbours city) : Recruit(body, city)
{
    /// Metres to who comes too close, to who has left again, and that he runs away.
    const float TooClose = 15, Left = 19, Flight = 28;

    /// Seconds: of a warning, of looking round, and for which he stays away who has run.
    const double Warning = 3.5, Looking = 4, Away = 45;

    /// The share of his health at which he runs.
    const double Enough = 1 / 3.0;

    Citizen? warned;
    double until, busyUntil, awayUntil;

    internal override Side Side => Side.Rivals;

    /// He stands in nobody's way: he is dead, or has run.
    internal bool IsBeaten => Body.Vitals.IsDead || City.Now < awayUntil;

    /// Whoever wants peace is left in peace, and can't do him any harm.
    internal static bool MayFight(Citizen citizen) =>
        !citizen.Vitals.IsDead && !citizen.IsPeaceful && citizen.State.WantedStatusInfo is not { PassiveMode: true };

    /// False when he has something better to do.
    internal bool Look(Vector3 place)
    {
        if (Foe != null || warned != null || City.Now < awayUntil || Body.Vitals.IsDead)
            return false;
        Body.Say(Scenario.CrimeNearby, 5);
        Body.Go(place, runs: false);
        busyUntil = City.Now + Looking + Vector3.Distance(place, Body.Place) / 1.5;
        return true;
    }

    internal override void Think(double now)
    {
        if (Body.Vitals.IsDead || now < awayUntil)
            return;
        if (awayUntil > 0)
        {
            awayUntil = 0;
            Body.Vitals.Heal();
        }
        if (Foe != null)
            warned = null;
        else if (Watch(now) || now < busyUntil)
            return;
        base.Think(now);
    }

    internal override void Suffer(Harm harm)
    {
        base.Suffer(harm);
        if (!Body.Vitals.IsDead && City.Now >= awayUntil && Body.Vitals.Health < Body.Vitals.Most * Enough)
            Flee();
    }

    protected override bool IsEnemy(Foe foe) => foe.Player is { } player && MayFight(player) && City.Now >= awayUntil;

    /// Nobody is shot at without having heard it first.
    protected override Foe? LookRound() => null;

    /// True while he has an eye on somebody.
    bool Watch(double now)
    {
        if (warned is { } intruder)
        {
            if (intruder.Scene != Body.Scene || intruder.Session.HasEnded || !MayFight(intruder) || Vector3.Distance(intruder.Role.Place, Body.Place) > Left)
                warned = null;
            else if (now > until && Sees(new Foe(intruder, null)))
                Alert(new Foe(intruder, null));
            else
                Body.Face(intruder.Role.Place);
            return warned != null;
        }
        foreach (var citizen in Body.Scene!.People)
            if (Vector3.Distance(citizen.Role.Place, Body.Place) < TooClose && MayFight(citizen) && Sees(new Foe(citizen, null)))
            {
                (warned, until) = (citizen, now + Warning);
                Body.TakeOver();
                Body.Face(citizen.Role.Place);
                Body.Say(Scenario.PlayerWarning, 4);
                Body.Gesture(4);
                return true;
            }
        return false;
    }

    void Flee()
    {
        var danger = Foe?.Place ?? Body.Place + Vector3.UnitX;
        GiveUp();
        awayUntil = City.Now + Away;
        Body.Say(Scenario.NPCEscape, 6);
        var away = Vector3.Normalize((Body.Place - danger) with { Y = 0 } + new Vector3(0.01f, 0, 0));
        foreach (var turn in (ReadOnlySpan<float>)[0, 50, -50, 100, -100])
            if (Body.Go(Body.Place + Vector3.Transform(away, Angles.ToRotation(new Vector3(0, turn, 0))) * Flight, runs: true))
                return;
    }
}
