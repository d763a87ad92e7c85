using static Veyra.Config.ConfigEnum;

namespace Veyra.Server.World;

/// <summary>Behaviour of a gang member in the yard: warns players who come close, investigates noises, and flees when badly hurt.</summary>
sealed class Watchman(Npc body, Neighbours city) : Recruit(body, city)
{
    /// <summary>Distance in metres within which a player is warned.</summary>
    const float TooClose = 15;

    /// <summary>Distance in metres beyond which a warned player counts as gone.</summary>
    const float Left = 19;

    /// <summary>Distance in metres that the watchman flees.</summary>
    const float Flight = 28;

    /// <summary>Seconds between the warning and the attack.</summary>
    const double Warning = 3.5;

    /// <summary>Seconds spent looking round after a noise.</summary>
    const double Looking = 4;

    /// <summary>Seconds for which a watchman who has fled stays away.</summary>
    const double Away = 45;

    /// <summary>Share of the full health below which the watchman flees.</summary>
    const double Enough = 1 / 3.0;

    /// <summary>The player who was warned; null for none.</summary>
    Citizen? warned;

    /// <summary>Time at which the warned player is attacked, in seconds on the server's clock.</summary>
    double until;

    /// <summary>Time until which the watchman investigates a noise, in seconds on the server's clock.</summary>
    double busyUntil;

    /// <summary>Time until which the watchman stays away after fleeing, in seconds on the server's clock.</summary>
    double awayUntil;

    internal override Side Side => Side.Rivals;

    /// <summary>True if the watchman is dead or has fled.</summary>
    internal bool IsBeaten => Body.Vitals.IsDead || City.Now < awayUntil;

    /// <summary>Tells whether watchmen and this player can fight each other. Players in passive mode are left alone.</summary>
    internal static bool MayFight(Citizen citizen) =>
        !citizen.Vitals.IsDead && !citizen.IsPeaceful && citizen.State.WantedStatusInfo is not { PassiveMode: true };

    /// <summary>Sends the watchman to a noise. Returns false if the watchman is busy.</summary>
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

    /// <summary>Watchmen don't look for enemies: they attack only after a warning.</summary>
    protected override Foe? LookRound() => null;

    /// <summary>Warns players who come close, and attacks those who stay. Returns true while there is such a player.</summary>
    bool Watch(double now)
    {
        if (warned is { } intruder)
        {
            if (!intruder.IsIn(Body.Scene) || !MayFight(intruder)
                || Vector3.Distance(intruder.Role.Place, Body.Place) > Left)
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
        Rise();
        awayUntil = City.Now + Away;
        Body.Say(Scenario.NPCEscape, 6);
        var away = Vector3.Normalize((Body.Place - danger) with { Y = 0 } + new Vector3(0.01f, 0, 0));
        foreach (var turn in (ReadOnlySpan<float>)[0, 50, -50, 100, -100])
            if (Body.Go(Body.Place + Vector3.Transform(away, Angles.ToRotation(new Vector3(0, turn, 0))) * Flight, runs: true))
                return;
    }
}
