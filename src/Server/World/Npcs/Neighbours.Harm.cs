using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Handles harm to people of the city: their witnesses, their deaths, and who replaces them.</summary>
sealed partial class Neighbours
{
    /// <summary>Seconds after which the body of a person without a home disappears.</summary>
    const double Burial = 30;

    /// <summary>Distance in metres within which people run away from a shot. Farther away, they only turn round.</summary>
    const float Danger = 25;

    /// <summary>Distance in metres within which a shot with a silencer is noticed.</summary>
    const float Silenced = 6;

    /// <summary>Maximum seconds from a shot to the report about the place where it has struck.</summary>
    const double Flight = 2;

    /// <summary>Maximum distance in metres from a gun to that place.</summary>
    const float Farthest = 200;

    /// <summary>Distance in metres within which an attacker can finish off somebody on the ground, or strike from behind.</summary>
    const float CloseBy = 4;

    /// <summary>Row of MonsterAnimation for the death of a person who lies on the ground.</summary>
    const int FinishedOff = 13;

    /// <summary>Row of MonsterAnimation for the death of a person who is struck from behind.</summary>
    const int StruckDown = 14;

    readonly List<(Npc Npc, double Due)> dead = [];

    /// <summary>Applies a player's blow, which was checked before.</summary>
    internal void Hurt(Npc npc, Citizen by, Blow blow)
    {
        if (blow.Amount > 0)
            npc.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
        else
            (npc.Mind as NeighbourMind)?.Meet(Happening.Pushed, by);
        Alarm(npc.Scene!, npc.Place, by, npc);
    }

    /// <summary>Lets everybody nearby notice a fight or shot.</summary>
    internal void Alarm(Scene scene, Vector3 place, Citizen by, Npc? but = null, float metres = 9, Happening what = Happening.FightNear)
    {
        foreach (var witness in scene.Entities.Near<Npc>(place, metres))
            if (witness != but)
                Alarm(witness, place, by, what);
    }

    static void Alarm(Npc witness, Vector3 place, Citizen by, Happening what)
    {
        if (witness.Mind is NeighbourMind mind)
            mind.Notice(what, by);
        else if (witness.Mind is PigeonMind bird)
            bird.FlyFrom(place);
        else if (witness.Mind is Recruit recruit)
            recruit.Alert(new Foe(by, null));
    }

    /// <summary>Lets somebody notice that a player's bullet has struck beside them, which only the player's client knows.</summary>
    void Perceive(Citizen citizen, UploadAmbientDataReq told)
    {
        if (told.DataType == AmbientDataType.BulletHitNearby && Now - citizen.FiredAt < Flight
            && citizen.Scene.Entities.Find<Npc>(told.ReqEntity) is { Vitals.IsDead: false } npc && npc.IsFor(citizen)
            && Vector3.Distance(npc.Place, citizen.Role.Place) < Farthest)
            Alarm(npc, citizen.Role.Place, citizen, Happening.ShotNear);
    }

    /// <summary>Lets everybody within earshot notice a player's shot.</summary>
    internal void HearShot(Citizen by, bool isLoud)
    {
        var place = by.Role.Place;
        Alarm(by.Scene, place, by, metres: isLoud ? Danger : Silenced, what: Happening.ShotNear);
        if (!isLoud)
            return;
        foreach (var witness in by.Scene.Entities.Near<Npc>(place, PeopleRules.Earshot))
            if (witness.Mind is NeighbourMind mind && Vector3.Distance(witness.Place, place) > Danger)
                mind.Notice(Happening.ShotFar, by);
    }

    /// <summary>Returns the player or person with this entity; null if there is none.</summary>
    internal static Foe? Find(Scene scene, ulong entity) => scene.Find(entity) is { } citizen ? new Foe(citizen, null)
        : scene.Entities.Find<Npc>(entity) is { } npc ? new Foe(null, npc) : null;

    /// <summary>Tells whether a person sees another. Both places are on the ground; walls and smoke block the view.</summary>
    internal bool Sees(Scene scene, Vector3 from, Vector3 to, float height = 1.3f)
    {
        var (eyes, chest) = (from + Vector3.UnitY * 1.6f, to + Vector3.UnitY * height);
        return scene.Terrain.IsClear(eyes, chest) && !Server.Features.Get<Throws>().IsSmoky(scene, eyes, chest);
    }

    /// <summary>Number of people who have fought with a gun so far.</summary>
    int fighters;

    /// <summary>Returns the number for the next person who fights with a gun.</summary>
    internal int CountFighter() => fighters++;

    internal int CountWhoShootAt(Foe foe) => all.Count(npc => npc.Mind is Recruit { IsShooting: true } recruit && recruit.Foe == foe);

    /// <summary>Tells whether nobody else is in this cover, or on the way there.</summary>
    internal static bool IsFree(Cover cover, Npc wants) => wants.Scene!.Entities.Near<Npc>(cover.Place, 30)
        .All(npc => npc == wants || Vector3.Distance(npc.Goal, cover.Place) > 0.8f && Vector3.Distance(npc.Place, cover.Place) > 0.8f);

    /// <summary>Called after each change of a person's health. <paramref name="felt"/> is the damage, or null after healing.</summary>
    void Feel(Npc npc, Harm? felt)
    {
        if (felt is not { } harm)
        {
            npc.IsAvenged = false;
            return;
        }
        // It is no crime to beat a person who fights back, or to shoot at a rival.
        var isFair = npc.Mind is NeighbourMind { IsFighting: true } or Recruit { Side: Side.Rivals };
        npc.Mind!.Suffer(harm);
        if (npc.Vitals.IsDead && (harm.Kind != HarmKind.Blow || npc.Mind is Recruit))
            Die(npc, harm);
        var isSerious = npc.Vitals.IsDead || harm.Kind is HarmKind.Shot or HarmKind.Blast;
        if (isFair || npc.IsAvenged || !isSerious || npc.Scene?.Find(harm.By) is not { } by)
            return;
        npc.IsAvenged = true;
        Server.Features.Get<PassiveMode>().Blame(by);
    }

    /// <summary>Kills a person who was beaten and lies dazed on the ground.</summary>
    internal void FinishOff(Npc npc, Citizen by, Harm harm)
    {
        Die(npc, harm);
        Server.Features.Get<PassiveMode>().Blame(by);
    }

    /// <summary>Returns the row of MonsterAnimation with which a person dies, or 0 for the usual fall.</summary>
    static int MovementOf(Npc npc, Harm harm)
    {
        if (harm.Kind is not (HarmKind.Blow or HarmKind.Shot) || Find(npc.Scene!, harm.By) is not { } by
            || Vector3.Distance(by.Place, npc.Place) > CloseBy)
            return 0;
        return npc.State.AnimStateInfo!.MonsterState == NpcState.Ground ? FinishedOff
            : npc.IsAhead(by.Place, degrees: 110) ? 0 : StruckDown;
    }

    void Die(Npc npc, Harm harm)
    {
        npc.Die(MovementOf(npc, harm));
        dead.Add((npc, Now + (npc.Row.id == 0 ? Burial : npc.Row.rebornTime)));
        npc.Scene!.Show(npc, harm.ToKill(npc.Entity));
    }

    /// <summary>Removes the bodies of dead people when their time is up. People with a home are replaced.</summary>
    void Bury()
    {
        for (var i = dead.Count - 1; i >= 0; i--)
            if (Now >= dead[i].Due)
            {
                var npc = dead[i].Npc;
                dead.RemoveAt(i);
                Remove(npc);
                if (npc.Row.id != 0)
                    Add(npc.Row, npc.Kind);
            }
    }
}
