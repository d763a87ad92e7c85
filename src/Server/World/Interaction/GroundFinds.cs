using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>What lies on the ground: who may take it, how long it lies there, and what of it outlasts the server.</summary>
sealed class GroundFinds : Feature
{
    /// Seconds for which only who has opened a crate may take what was in it.
    const double Protected = 10;

    /// Seconds for which something lies there, and how many each player may drop: the oldest go.
    const double Lasting = 600;
    internal const int MostDropped = 20;

    readonly Things things;
    readonly ThingKind? find;
    readonly List<Thing> lying = [];

    /// <summary>What only its finder may take.</summary>
    readonly List<Thing> kept = [];

    readonly Shelf<LeftThings> shelf;

    /// <summary>Opens those of the things that were open when the server stopped.</summary>
    public GroundFinds(GameServer server, Things things) : base(server)
    {
        this.things = things;
        shelf = new(server.Database, "things");
        find = server.Tables.ThingKinds.FirstOrDefault(static kind => kind.Name == "Find");
        Restore();
    }

    double Now => Universe.Now;

    /// <summary>He has another entity than when he found something that is kept for him.</summary>
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
            foreach (var thing in kept)
                if (thing.KeptFor is var (finder, until) && finder == citizen.Role.Id)
                    thing.Keep(citizen, until);
    }

    internal override void Tick()
    {
        for (var i = kept.Count - 1; i >= 0; i--)
            if (kept[i].IsGone || Now >= kept[i].KeptFor?.Until)
            {
                kept[i].Release();
                kept.RemoveAt(i);
            }
        for (var i = lying.Count - 1; i >= 0; i--)
            if (lying[i] is var thing && thing.IsGone)
                lying.RemoveAt(i);
            else if (Now > thing.ChangesAt)
            {
                Remove(thing);
                Save(thing.DroppedBy);
            }
    }

    /// <summary>Lays what was in a thing around its front. For a while only he who has opened it may take that.</summary>
    internal void Spill(Citizen citizen, Thing thing, List<int> items)
    {
        var front = thing.State.Transform!.Rotate!.Y;
        for (var i = 0; i < items.Count; i++)
        {
            var angle = (front + (i - (items.Count - 1) / 2f) * 38) * MathF.PI / 180;
            var place = thing.Place + new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * 1.15f;
            var fallen = Lay(thing.Scene!, items[i], place, front + 50 * i, 0);
            fallen.Keep(citizen, Now + Protected);
            kept.Add(fallen);
        }
    }

    /// What somebody carried lies before him now. Who asks for it saves that together with his bag.
    internal void Drop(Citizen citizen, Heap things)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new(0, citizen.Role.Turn.Y, 0)));
        for (var i = 0; i < things.Count; i++)
            Lay(citizen.Scene, things.Item, citizen.Role.Place + ahead * (0.75f + 0.2f * i), citizen.Role.Turn.Y + 70 * i, citizen.Role.Id)
                .Traits = things.Traits;
        var own = lying.FindAll(thing => thing.DroppedBy == citizen.Role.Id && !thing.IsGone);
        foreach (var old in own.Take(own.Count - MostDropped))
            Remove(old);
        Save(citizen.Role.Id);
    }

    /// <summary>Puts a find into his bag. A mission keeps what belongs to it.</summary>
    internal void PickUp(Citizen citizen, Thing thing)
    {
        if (thing.KeptFor is var (finder, _) && finder != citizen.Role.Id)
            throw new RefusedException("It is kept for who has opened the crate.", Refusal.KeptForOther);
        Server.Features.Get<LootRuns>().CheckWeight(citizen, thing.Item);
        if (Server.Features.Get<Runs>().Hear(DeedKind.Taken, citizen, thing))
        {
            Remove(thing);
            return;
        }
        // Either it lies in his bag, or still there.
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            if (thing.Traits.Length > 0)
                goods.Add(new Heap(thing.Item) { Traits = thing.Traits });
            else
                goods.Add(thing.Item);
        }, keep: () =>
        {
            Remove(thing);
            Save(thing.DroppedBy);
        });
    }

    /// <summary>Puts something there that is gone after a while, whether somebody has opened it or not.</summary>
    internal Thing PutForAWhile(Scene scene, string kind, Vector3 place, float turn)
    {
        var thing = new Thing(Universe.NewEntity(), things.KindOf(kind), place, turn) { IsPassing = true, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        lying.Add(thing);
        return thing;
    }

    internal Thing Lay(Scene scene, int item, Vector3 place, float turn, ulong by)
    {
        var kind = find ?? throw new RefusedException("Nothing lies on the ground here.");
        var thing = new Thing(Universe.NewEntity(), kind, place, turn, item) { DroppedBy = by, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        lying.Add(thing);
        return thing;
    }

    void Remove(Thing thing)
    {
        thing.Scene?.Entities.Remove(thing);
        lying.Remove(thing);
    }

    /// <summary>
    /// Stores what this role has dropped, or with 0 all that nobody has, and what is open. The city's alone: what lies in a room goes with
    /// it.
    /// </summary>
    internal void Save(ulong role)
    {
        var left = new LeftThings([], []);
        foreach (var thing in lying)
            if (thing.DroppedBy == role && !thing.IsPassing && thing.Scene == Universe.City)
                left.Lying.Add(new(thing.Item, thing.Place, thing.State.Transform!.Rotate!.Y, StampOf(thing)));
        if (role == 0)
            foreach (var thing in things.Changed)
                if (!thing.Has(Carrying.Box) && thing.Scene == Universe.City)
                    left.Opened.Add(new(thing.Place, StampOf(thing)));
        shelf.Put(role, left);

        long StampOf(Thing thing) => Universe.Stamp + (long)((thing.ChangesAt - Now) * 1000);
    }

    void Restore()
    {
        var city = Universe.City;
        foreach (var (role, left) in shelf.All())
        {
            foreach (var item in left.Lying)
                if (SecondsUntil(item.GoneAt) is > 0 and var time)
                    Lay(city, item.Item, item.Place, item.Turn, role).ChangesAt = Now + time;
            foreach (var open in left.Opened)
                if (SecondsUntil(open.ClosesAt) is > 0 and var time
                    && city.Entities.Near<Thing>(open.Place, 0.1f).FirstOrDefault(static one => one.Kind.DropGroup > 0) is { } thing)
                    things.OpenFor(thing, time);
        }

        double SecondsUntil(long stamp) => (stamp - Universe.Stamp) / 1000d;
    }
}
