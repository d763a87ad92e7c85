using Veyra.Protocol;

namespace Veyra.Server.World;

/// What is done to them, who has seen it, and who comes after the dead.
sealed partial class Neighbours
{
    /// Seconds for which somebody without a home lies where he died.
    const double Burial = 30;

    readonly List<(Npc Npc, double Due)> dead = [];

    /// Of a player, which has been found possible.
    internal void Hurt(Npc npc, Citizen by, Blow blow)
    {
        if (blow.Amount > 0)
            npc.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
        else
            (npc.Mind as NeighbourMind)?.Meet(Happening.Pushed, by);
        Alarm(npc.Scene!, npc.Place, by, npc);
    }

    /// All around see a fight, or hear a shot.
    internal void Alarm(Scene scene, Vector3 place, Citizen by, Npc? but = null, float metres = 9, Happening what = Happening.FightNear)
    {
        foreach (var witness in scene.Entities.Near<Npc>(place, metres))
            if (witness == but)
                continue;
            else if (witness.Mind is NeighbourMind mind)
                mind.Notice(what, by);
            else if (witness.Mind is PigeonMind bird)
                bird.FlyFrom(place);
            else if (witness.Mind is Recruit recruit)
                recruit.Alert(new Foe(by, null));
    }

    /// A player, or one of the city's own people.
    internal static Foe? Find(Scene scene, ulong entity) => scene.Find(entity) is { } citizen ? new Foe(citizen, null)
        : scene.Entities.Find<Npc>(entity) is { } npc ? new Foe(null, npc) : null;

    /// Over his own soles and those of the other one, through neither walls nor smoke.
    internal bool Sees(Scene scene, Vector3 from, Vector3 to, float height = 1.3f)
    {
        var (eyes, chest) = (from + Vector3.UnitY * 1.6f, to + Vector3.UnitY * height);
        return scene.Terrain.IsClear(eyes, chest) && !Server.Features.Get<Throws>().IsSmoky(scene, eyes, chest);
    }

    int fighters;

    /// <summary>The number of the next one who fights with a gun.</summary>
    internal int CountFighter() => fighters++;

    internal int CountWhoShootAt(Foe foe) => all.Count(npc => npc.Mind is Recruit { IsShooting: true } recruit && recruit.Foe == foe);

    /// Nobody else is behind it, or runs there.
    internal static bool IsFree(Cover cover, Npc wants) => wants.Scene!.Entities.Near<Npc>(cover.Place, 30)
        .All(npc => npc == wants || Vector3.Distance(npc.Goal, cover.Place) > 0.8f && Vector3.Distance(npc.Place, cover.Place) > 0.8f);

    /// Null when he was healed.
    void Feel(Npc npc, Harm? felt)
    {
        if (felt is not { } harm)
        {
            npc.IsAvenged = false;
            return;
        }
        // Whoever fights back may be beaten, and who is paid for it may be shot at.
        var isFair = npc.Mind is NeighbourMind { IsBoxing: true } or Recruit { Side: Side.Rivals };
        npc.Mind!.Suffer(harm);
        if (npc.Vitals.IsDead && (harm.Kind != HarmKind.Blow || npc.Mind is Recruit))
            Die(npc, harm);
        if (isFair || npc.IsAvenged || !npc.Vitals.IsDead && harm.Kind is not (HarmKind.Shot or HarmKind.Blast) || npc.Scene?.Find(harm.By) is not { } by)
            return;
        npc.IsAvenged = true;
        Server.Features.Get<PassiveMode>().Blame(by);
    }

    void Die(Npc npc, Harm harm)
    {
        npc.Die();
        dead.Add((npc, Now + (npc.Row.id == 0 ? Burial : npc.Row.rebornTime)));
        npc.Scene!.Show(npc, new SceneEvent
            { EnumType = SceneEventType.Kill, Kill = new KillInfo { KillerEntity = harm.By, DeadEntity = npc.Entity, FinalHitData = new HitData() } });
    }

    /// Whoever has a home is there again, as if nothing had been.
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
