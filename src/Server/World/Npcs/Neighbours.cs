using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// The people who live in the city, each at his place and with his habits, and what is done to them.
sealed partial class Neighbours : Feature
{
    /// Frames between two thoughts.
    const int Interval = 6;

    /// Metres within which a way belongs to a home, and from which players are seen.
    const float AtHome = 3, Sight = 120;

    /// Metres by which a client may see somebody elsewhere than he is, and from which he can be startled.
    const float Slack = 1.5f, Startling = 20;

    /// Metres to who can be spoken to, with some for the way that the line takes.
    const float Beside = 3;

    readonly List<Npc> all = [];
    readonly List<(Npc By, Citizen Whom, Blow Blow, double Due)> blows = [];
    readonly Dictionary<(ulong, ulong), double> refusals = [];
    int frame;

    public Neighbours(GameServer server) : base(server)
    {
        foreach (var home in server.Tables.InitNpc.Values)
            if (server.Tables.Npc.TryGetValue(home.npcId, out var kind))
                Add(home, kind);
            else
                Log.Warning($"Home {home.id} belongs to {home.npcId}, who is missing in the table of people.");
        Answer(SceneCmd.EnterFastReflex, Startle);
        Answer(SceneCmd.StartInteractToNpc, Greet);
        Answer(SceneCmd.GiveHandholdToNpc, Give);
        Answer(SceneCmd.ExitFastReflex, (Citizen citizen, ExitFastReflexReq request) => MindOf(citizen, request.ReflexEntity)?.Recover(citizen));
    }

    internal double Now => Universe.Now;

    internal long Stamp => Universe.Stamp;

    internal Random Random => Universe.Random;

    internal override void Tick()
    {
        // Those of a scene that has ended go with it.
        all.RemoveAll(static npc => npc.IsGone);
        Bury();
        foreach (var npc in all)
            if (npc.IsGoing)
            {
                npc.Step(1 / 30f);
                npc.Trail.Add(Now, npc.Place);
            }
        for (var i = blows.Count - 1; i >= 0; i--)
            if (Now >= blows[i].Due)
                Land(i, isSeen: false);
        frame++;
        for (var i = frame % Interval; i < all.Count; i += Interval)
        {
            if (all[i].HasDied)
                continue;
            all[i].Follow(Stamp);
            all[i].Trail.Add(Now, all[i].Place);
            if (FindNearest(all[i]) is { } nearest)
            {
                if (all[i].State.MonsterInfo!.MasterEntity != nearest.Entity)
                    all[i].TellOrders(orders => orders.MasterEntity = nearest.Entity);
                all[i].Mind!.Think(Now);
            }
            else
                all[i].Mind!.Rest(Now);
        }
    }

    /// A blow of a neighbour is on its way. Whom he means may still step aside.
    internal void Strike(Npc by, Citizen whom, Blow blow)
    {
        if (by.State.MonsterInfo!.TargetEntity != whom.Entity)
            by.TellOrders(orders => orders.TargetEntity = whom.Entity);
        blows.Add((by, whom, blow, Now + blow.Meets + 0.5));
    }

    /// The game of whom he means has seen it land. False when there was no such blow.
    internal bool TakeBlow(Citizen citizen, HitData hit)
    {
        if (hit.HitType != HitKinds.Fist || hit.TargetEntity != citizen.Entity
            || citizen.Scene.Entities.Find<Npc>(hit.AttackEntity) == null)
            return false;
        var index = blows.FindIndex(blow => blow.By.Entity == hit.AttackEntity && blow.Whom == citizen);
        if (index >= 0)
            Land(index, isSeen: true);
        return true;
    }

    static NeighbourMind? MindOf(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Npc>(entity)?.Mind as NeighbourMind;

    static Citizen? FindNearest(Npc npc)
    {
        Citizen? nearest = null;
        var least = Sight * Sight;
        foreach (var citizen in npc.Scene!.Citizens)
            if (citizen.IsLoaded && npc.IsFor(citizen) && Vector3.DistanceSquared(citizen.Role.Place, npc.Place) is var distance && distance < least)
                (nearest, least) = (citizen, distance);
        return nearest;
    }

    /// What somebody's client shows already. It counts only for himself, and where he is.
    void Startle(Citizen citizen, FastReflexReq request)
    {
        if (citizen.Scene.Entities.Find<Npc>(request.ReflexEntity) is not { Mind: NeighbourMind mind } npc
            || Vector3.Distance(citizen.Role.Place, npc.Place) > Startling)
            return;
        var place = request.ReflexEntityPos == null ? npc.Place : Scene.Of(request.ReflexEntityPos);
        if (!(Vector3.Distance(place, npc.Place) < Slack))
            place = npc.Place;
        switch (request.StressResponseType)
        {
            case FastReflexType.PlayerDance:
                mind.Notice(Happening.Dance, citizen, slowest: 1.5);
                break;
            case FastReflexType.Tail:
                mind.Meet(Happening.Followed, citizen);
                break;
            case FastReflexType.HearGunshot or FastReflexType.WitnessGunshot:
                mind.Startle(citizen, place, Happening.ShotNear);
                break;
            case FastReflexType.CrashDodge or FastReflexType.SpecialCrashDodge:
                mind.Startle(citizen, place, SpeedNear(citizen, request.InduceReflexEntity) > 35 ? Happening.FastCar : Happening.SlowCar);
                break;
            case FastReflexType.Collision:
                mind.Startle(citizen, place, Happening.RunInto);
                break;
            case FastReflexType.PlayerSprint:
                mind.Startle(citizen, place, null);
                break;
        }
    }

    StartInteractToNpcRes Greet(Citizen citizen, StartInteractToNpcReq request)
    {
        if (Before(citizen, request.InteractedEntity) is { Mind: NeighbourMind { HasTime: true } mind } npc)
        {
            mind.Meet(Happening.Greeted, citizen);
            Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, npc);
        }
        return new StartInteractToNpcRes { InteractedEntity = request.InteractedEntity };
    }

    /// He takes what he likes, unless he has just said no. The thing changes hands in one step.
    GiveHandholdToNpcRes Give(Citizen citizen, GiveHandholdToNpcReq request)
    {
        if (Before(citizen, request.NpcEntity) is not { Mind: NeighbourMind { HasTime: true } mind } npc)
            throw new RefusedException("He has no time.");
        var hands = Server.Features.Get<Hands>();
        var likes = hands.ItemIn(citizen, request.HandholdCellIndex) is { } item && npc.Kind.weaponList.Contains(item)
            && !(refusals.TryGetValue((citizen.Role.Id, npc.Entity), out var since) && Now - since < PeopleRules.Refusal);
        if (likes)
            npc.Hold(hands.TakeAway(citizen));
        else
            refusals[(citizen.Role.Id, npc.Entity)] = Now;
        mind.Answer(citizen, likes);
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, npc);
        return new GiveHandholdToNpcRes { IsReceive = likes };
    }

    static Npc? Before(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Npc>(entity) is { } npc
        && Vector3.Distance(citizen.Role.Place, npc.Place) < Beside ? npc : null;

    static float SpeedNear(Citizen citizen, ulong vehicle) => (citizen.Scene.Entities.Find<Vehicle>(vehicle)?.Speed.Length() ?? 0) * 3.6f;

    /// Who says nothing, though he still stood there, is struck all the same.
    void Land(int index, bool isSeen)
    {
        var (by, whom, blow, _) = blows[index];
        blows.RemoveAt(index);
        if (by.Scene != whom.Scene || by.Vitals.IsDead || !isSeen && Vector3.Distance(by.Place, whom.Role.Place) > blow.Reach)
            return;
        whom.Scene.Show(whom, new SceneEvent
        {
            EnumType = SceneEventType.Hit, Hit = new HitData
            {
                AttackEntity = by.Entity, TargetEntity = whom.Entity, HitType = HitKinds.Fist, Damage = (int)blow.Amount,
                FirePosition = Scene.Of(by.Place),
                HitPosition = Scene.Of((by.Place + whom.Role.Place) / 2), AttackerType = 1,
            },
        });
        if (blow.Amount > 0)
            whom.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
    }

    /// Somebody who has no home in the city, but looks like one who has.
    internal Npc Put(Scene scene, string name, Vector3 place, float turn)
    {
        var kind = Server.Tables.Npc.Values.FirstOrDefault(kind => kind.name == name)
            ?? throw new RefusedException($"Nobody here is called {name}.");
        return Add(new InitNpc { position = place, rotation = new Vector3(0, turn, 0) }, kind, null, scene);
    }

    /// The same, but he has no habits: he does what the feature tells him that has put him up. Armed when this names a row of the table Weapon.
    internal Recruit Hire(Scene scene, string name, Vector3 place, float turn = 0, Side side = Side.Nobodys, int weapon = 0)
    {
        var npc = Put(scene, name, place, turn);
        var recruit = new Recruit(npc, this) { Side = side };
        npc.Mind = recruit;
        if (Server.Tables.Weapon.ContainsKey(weapon))
            recruit.Arm(Server.Features.Get<Weapons>().Make(weapon));
        return recruit;
    }

    /// Of the people of the city, only for these roles, who don't meet him at his home meanwhile.
    internal Npc Lend(Npc npc, IReadOnlySet<ulong> roles)
    {
        npc.OnlyFor = roles;
        all.Find(other => other.Kind == npc.Kind && other.Row.id != 0)?.HideFrom(npc);
        return npc;
    }

    internal void Remove(Npc npc)
    {
        all.Remove(npc);
        npc.Scene?.Entities.Remove(npc);
    }

    void Add(InitNpc home, Config.Npc kind) =>
        Add(home, kind, Server.Tables.WalkLanes.Values.FirstOrDefault(lane => lane.DistanceTo(home.position) < AtHome), Universe.City);

    Npc Add(InitNpc home, Config.Npc kind, PedWpLane? lane, Scene scene)
    {
        var npc = new Npc(Universe.NewEntity(), kind, home, lane, Server.Tables.AvatarPart, Universe.Stamp);
        npc.Mind = kind.tag switch
        {
            Npc.Bird => new PigeonMind(npc, this),
            Npc.Dog when all.Where(static other => other.Kind.trafficGnerateType == Config.ConfigEnum.NpcGenerateType.MoveNpc)
                .MinBy(other => Vector3.DistanceSquared(other.Row.position, home.position)) is { } owner => new DogMind(npc, owner),
            _ => new NeighbourMind(npc, this),
        };
        npc.Vitals.Changed += harm => Feel(npc, harm);
        all.Add(npc);
        scene.Entities.Add(npc);
        return npc;
    }
}
