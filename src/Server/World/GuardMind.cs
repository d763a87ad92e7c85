using static Veyra.Config.ConfigEnum;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// One of those who guard the yard. He warns whoever comes in, and fights whoever stays or fires: from behind something, in short bursts,
/// of which the first passes by.
sealed class GuardMind(Npc body, Neighbours city) : Mind(body)
{
    /// Metres to who comes too close, and to who has left again; to a place to hide, and to who is so near that he steps back.
    const float TooClose = 15, Left = 19, ToCover = 16, Personal = 4;

    /// Seconds: of a warning, without a sight of his foe until he gives up, of looking after a noise, until he is carried away, until
    /// somebody takes his place, and for which he stays away who has run.
    const double Warning = 3.5, Forgets = 20, Looking = 6, Lying = 10, Replaced = 90, Away = 45;

    /// The share of his health at which he runs.
    const double Enough = 1 / 3.0;

    enum Mood { Guarding, Warning, Looking, Fighting, Fleeing, Returning, Dead }

    readonly Random chance = new((int)body.Entity);
    Mood mood;
    double until, seen, nextBurst, fires;
    Citizen? foe;
    Cover? cover;
    bool isCovered, hasWarned;

    double Now => city.Now;

    Guards Gang => city.Guards;

    /// Whoever isn't at it already. Those who run have had enough.
    internal void Fight(Citizen who)
    {
        if (mood is Mood.Dead or Mood.Fleeing or Mood.Fighting || !Guards.MayFight(who))
            return;
        (mood, foe, seen, hasWarned) = (Mood.Fighting, who, Now, false);
        nextBurst = Now + 0.6 + chance.NextDouble();
        Body.TakeOver();
        Body.Gesture(0);
        Body.Face(who.Role.Place);
        Body.Say(Scenario.NPCCombatMode, 4);
        Gang.Alarm(Body, who);
    }

    /// False when he has something better to do.
    internal bool Look(Vector3 place)
    {
        if (mood is not (Mood.Guarding or Mood.Returning) || !city.Ground.TryNearest(place, out var there))
            return false;
        (mood, until) = (Mood.Looking, Now + Looking + Vector3.Distance(Body.Place, there) / 1.5);
        Body.Say(Scenario.CrimeNearby, 5);
        Body.Go(city.Ground, there, runs: false);
        return true;
    }

    internal void Suffer(Citizen by)
    {
        if (mood == Mood.Dead)
            return;
        if (Body.Vitals.IsDead)
        {
            EndCover();
            Body.Lower();
            Body.Die();
            (mood, until) = (Mood.Dead, Now + Lying);
            Gang.Alarm(Body, by);
            return;
        }
        Fight(by);
        if (mood == Mood.Fighting && Body.Vitals.Health < Body.Vitals.Most * Enough)
            Flee(by.Role.Place);
    }

    internal override void Think(double now)
    {
        switch (mood)
        {
            case Mood.Guarding:
                if (Body.Weapon == null)
                    Gang.Arm(Body);
                else if (Gang.FindIntruder(Body, TooClose) is { } intruder)
                    Warn(intruder);
                break;
            case Mood.Warning when foe is not { } who || !Guards.MayFight(who) || Vector3.Distance(who.Role.Place, Body.Place) > Left:
                GoHome();
                break;
            case Mood.Warning:
                Body.Face(foe.Role.Place);
                if (now > until && Gang.Sees(Body, foe))
                    Fight(foe);
                break;
            case Mood.Looking when Gang.FindIntruder(Body, TooClose) is { } found:
                Warn(found);
                break;
            case Mood.Looking when !Body.IsGoing && Body.State.AnimStateInfo!.AnimId == 0 && now < until - 3:
                Body.Gesture(5);
                break;
            case Mood.Looking when now > until:
            case Mood.Fleeing when now > until:
                GoHome();
                break;
            case Mood.Fighting:
                Fight(now);
                break;
            case Mood.Returning when !Body.IsGoing:
                mood = Mood.Guarding;
                Body.Vitals.Heal();
                Body.Live(city.Stamp);
                break;
            case Mood.Dead when now > until + Replaced:
                ComeBack();
                break;
            case Mood.Dead when now > until:
                Body.IsAway = true;
                break;
        }
    }

    internal override void Rest(double now)
    {
        if (mood == Mood.Dead && now > until + Replaced)
            ComeBack();
        else if (mood is not (Mood.Guarding or Mood.Dead))
        {
            EndCover();
            Body.Lower();
            Body.Vitals.Heal();
            Body.PutHome(city.Stamp);
            mood = Mood.Guarding;
        }
    }

    void ComeBack()
    {
        mood = Mood.Guarding;
        Body.ComeBack(city.Stamp);
    }

    void Warn(Citizen intruder)
    {
        (mood, foe, until) = (Mood.Warning, intruder, Now + Warning);
        Body.TakeOver();
        Body.Face(intruder.Role.Place);
        Body.Say(Scenario.PlayerWarning, 4);
        Body.Gesture(4);
    }

    void Fight(double now)
    {
        if (foe is not { } who || who.Session.HasEnded || who.Scene != Body.Scene || !Guards.MayFight(who) || now - seen > Forgets)
        {
            EndCover();
            Body.Lower();
            Body.Say(Scenario.NPCPlayerTaunt, 4);
            GoHome();
            return;
        }
        var sees = Gang.Sees(isCovered ? OutOf(cover!) : Body.Place, Body, who);
        if (sees)
            seen = now;
        if (Body.IsGoing)
            return;
        if (cover != null && !isCovered)
            Hide(cover);
        else if (Body.IsAiming)
            Shoot(now, who, sees);
        else if (now < nextBurst)
            return;
        else if (!sees || isCovered && Vector3.Dot(Vector3.Normalize(who.Role.Place - Body.Place), cover!.Towards) < 0.3f)
            Move(who, now);
        else if (Gang.MayFire(Body, who))
        {
            // One sees who is about to shoot.
            fires = now + 0.55;
            Body.Face(who.Role.Place);
            Body.Aim(who.Entity, Beside(who, isGood: false));
        }
        else
            nextBurst = now + 0.4;
    }

    void Shoot(double now, Citizen who, bool sees)
    {
        if (now < fires)
            return;
        // The bullets of the last burst have left.
        if (nextBurst <= fires && sees)
        {
            var isGood = hasWarned && chance.Next(5) < 2;
            Body.Aim(who.Entity, Beside(who, isGood));
            Gang.Fire(Body, who, chance.Next(3, 6), isGood);
            hasWarned = true;
            nextBurst = now + 0.9;
            return;
        }
        if (now < nextBurst)
            return;
        Body.Lower();
        nextBurst = now + 1 + chance.NextDouble();
        // Nobody stays where everybody expects him.
        if (chance.Next(4) == 0)
            Move(who, now);
    }

    /// To the left or right, seen from him; the farther away he is, the more.
    Vector3 Beside(Citizen who, bool isGood)
    {
        var way = who.Role.Place - Body.Place;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way with { Y = 0 } == default ? Vector3.UnitZ : way));
        var metres = isGood ? chance.NextSingle() * 0.15f : 0.55f + chance.NextSingle() * 0.4f;
        return right * (chance.Next(2) == 0 ? metres : -metres) + Vector3.UnitY * (chance.NextSingle() - 0.3f) * metres;
    }

    /// Where he sees him, and has something before him. Without any such place he steps aside.
    void Move(Citizen who, double now)
    {
        EndCover();
        nextBurst = now + 0.3;
        cover = city.Covers.Where(one => Vector3.Distance(one.Place, Body.Place) < ToCover && Vector3.Distance(one.Place, who.Role.Place) > Personal
                && Vector3.Dot(Vector3.Normalize(who.Role.Place - one.Place), one.Towards) > 0.6f && !IsTaken(one) && Gang.Sees(OutOf(one), Body, who))
            .OrderBy(one => Vector3.Distance(one.Place, Body.Place) + chance.NextSingle() * 6).FirstOrDefault();
        if (cover != null && Body.Go(city.Ground, cover.Place, runs: true))
            return;
        cover = null;
        // Towards where he was seen last, or a few steps aside.
        var there = Gang.Sees(Body, who) ? Body.Place + new Vector3(chance.NextSingle() - 0.5f, 0, chance.NextSingle() - 0.5f) * 8
            : Vector3.Lerp(Body.Place, who.Role.Place, 0.4f);
        if (city.Ground.TryNearest(there, out var ground) && Vector3.Distance(ground, Body.Home) < 30)
            Body.Go(city.Ground, ground, runs: true);
    }

    bool IsTaken(Cover one)
    {
        foreach (var other in Body.Scene!.Entities.Near<Npc>(one.Place, 30))
            if (other != Body && other.Mind is GuardMind { cover: { } taken } && Vector3.Distance(taken.Place, one.Place) < 1.2f)
                return true;
        return false;
    }

    /// Whence he shoots: over what is low, and past what is high.
    static Vector3 OutOf(Cover cover) => !cover.IsHigh ? cover.Place
        : cover.Place + Vector3.Cross(Vector3.UnitY, cover.Towards) * (cover.IsLeft ? -0.64f : 0.64f);

    void Hide(Cover place)
    {
        isCovered = true;
        Body.Take(NpcState.Shelter, Neighbours.Describe(place));
    }

    void EndCover()
    {
        cover = null;
        if (!isCovered)
            return;
        isCovered = false;
        Body.Take(NpcState.Stand);
    }

    void Flee(Vector3 danger)
    {
        EndCover();
        Body.Lower();
        (mood, until) = (Mood.Fleeing, Now + Away);
        Body.Say(Scenario.NPCEscape, 6);
        var away = Vector3.Normalize((Body.Place - danger) with { Y = 0 } + new Vector3(0.01f, 0, 0));
        foreach (var turn in (ReadOnlySpan<float>)[0, 50, -50, 100, -100])
            if (city.Ground.TryNearest(Body.Place + Vector3.Transform(away, Angles.ToRotation(new Vector3(0, turn, 0))) * 28, out var there)
                && Body.Go(city.Ground, there, runs: true))
                return;
    }

    void GoHome()
    {
        (mood, foe) = (Mood.Returning, null);
        Body.Gesture(0);
        if (Vector3.Distance(Body.Home, Body.Place) > 0.3f)
            Body.Go(city.Ground, Body.Home, runs: false);
    }
}
