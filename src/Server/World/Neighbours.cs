using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// The people who live in the city, each at his place and with his habits, and what is done to them.
sealed class Neighbours : Feature
{
    /// Frames between two thoughts.
    const int Interval = 6;

    /// Metres within which a way belongs to a home, from which players are seen, and from which one looks for a place to hide.
    const float AtHome = 3, Sight = 120, ToCover = 12;

    /// Metres by which a client may see somebody elsewhere than he is, and from which he can be startled.
    const float Slack = 1.5f, Startling = 20;

    /// Metres to who can be spoken to, with some for the way that the line takes; seconds after a no.
    const float Beside = 3;
    const double Refusal = 60;

    /// The kind of a hit with the fist.
    internal const int Fist = 2;

    readonly List<Npc> all = [];
    readonly List<(Npc By, Citizen Whom, Blow Blow, double Due)> blows = [];
    readonly Dictionary<(ulong, ulong), double> refusals = [];
    readonly WayMap ground = new();
    int frame;

    public Neighbours(GameServer server) : base(server)
    {
        ground.Add([.. server.Tables.CityGround]).Forget();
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

    internal Guards Guards => Server.Features.Get<Guards>();

    internal double Now => Universe.Now;

    internal long Stamp => Universe.Stamp;

    internal WayMesh Ground => ground.Mesh;

    internal IReadOnlyList<Cover> Covers => Server.Tables.Covers;

    internal override void Tick()
    {
        foreach (var npc in all)
            if (npc.IsGoing)
                npc.Step(1 / 30f);
        for (var i = blows.Count - 1; i >= 0; i--)
            if (Now >= blows[i].Due)
                Land(i, isSeen: false);
        frame++;
        for (var i = frame % Interval; i < all.Count; i += Interval)
        {
            all[i].Follow(Stamp);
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
    internal void Strike(Npc by, Citizen whom, Blow blow) => blows.Add((by, whom, blow, Now + blow.Meets + 0.5));

    /// The game of whom he means has seen it land. False when there was no such blow.
    internal bool TakeBlow(Citizen citizen, HitData hit)
    {
        if (hit.HitType != Fist || hit.TargetEntity != citizen.Entity || citizen.Scene.Entities.Find<Npc>(hit.AttackEntity) == null)
            return false;
        var index = blows.FindIndex(blow => blow.By.Entity == hit.AttackEntity && blow.Whom == citizen);
        if (index >= 0)
            Land(index, isSeen: true);
        return true;
    }

    /// Of a player against a neighbour, which has been found possible.
    internal void Hurt(Npc npc, Citizen by, Blow blow)
    {
        if (npc.Mind is not NeighbourMind mind)
        {
            npc.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
            return;
        }
        var wasFair = mind.IsBoxing;
        npc.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
        if (blow.Amount > 0)
            mind.Suffer(by);
        else
            mind.Meet(Happening.Pushed, by);
        // Whoever fights back may be beaten.
        if (npc.Vitals.IsDead && !wasFair)
            Server.Features.Get<PassiveMode>().Blame(by);
        Alarm(npc.Scene!, npc.Place, by, npc);
    }

    /// By a bullet or a blast. Who shoots at people is wanted for it, whether they live or not.
    internal void Hurt(Npc npc, Citizen by, Harm harm)
    {
        var isAtPeace = npc.Mind is NeighbourMind { IsBoxing: false } && npc.Vitals.IsWhole;
        npc.Vitals.Hurt(harm);
        (npc.Mind as NeighbourMind)?.Suffer(by);
        if (isAtPeace || npc.Vitals.IsDead)
            Server.Features.Get<PassiveMode>().Blame(by);
        Alarm(npc.Scene!, npc.Place, by, npc, metres: 25);
    }

    /// All around see a fight, or hear a shot.
    internal void Alarm(Scene scene, Vector3 place, Citizen by, Npc? but = null, float metres = 9)
    {
        foreach (var witness in scene.Entities.Near<Npc>(place, metres))
            if (witness != but && witness.Mind is NeighbourMind mind)
                mind.Meet(Happening.FightNear, by);
    }

    /// Between him and the danger. Null when there is none near.
    internal EnterShelterParam? FindCover(Vector3 place, Vector3 danger)
    {
        var best = Server.Tables.Covers.Where(cover => Vector3.Distance(cover.Place, place) < ToCover
            && Vector3.Dot(Vector3.Normalize(danger - cover.Place), cover.Towards) > 0.6f).MinBy(cover => Vector3.Distance(cover.Place, place));
        return best == null ? null : Describe(best);
    }

    /// Behind what is high one has his back to it, so left is right.
    internal static EnterShelterParam Describe(Cover cover) => new()
    {
        ShelterPos = Scene.Of(cover.Place), ShelterDir = Scene.Of(cover.IsHigh ? -cover.Towards : cover.Towards),
        ShelterType = cover.IsHigh ? ShelterType.High : ShelterType.Low, FaceLeft = cover.IsLeft != cover.IsHigh,
    };

    static NeighbourMind? MindOf(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Npc>(entity)?.Mind as NeighbourMind;

    static Citizen? FindNearest(Npc npc)
    {
        Citizen? nearest = null;
        var least = Sight * Sight;
        foreach (var citizen in npc.Scene!.Citizens)
            if (citizen.IsLoaded && Vector3.DistanceSquared(citizen.Role.Place, npc.Place) is var distance && distance < least)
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
                mind.Meet(Happening.Dance, citizen);
                break;
            case FastReflexType.Tail:
                npc.Gesture(5);
                break;
            case FastReflexType.HearGunshot or FastReflexType.WitnessGunshot:
                mind.Startle(citizen, place, Happening.FightNear);
                break;
            case FastReflexType.CrashDodge:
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

    static StartInteractToNpcRes Greet(Citizen citizen, StartInteractToNpcReq request)
    {
        if (Before(citizen, request.InteractedEntity) is { Mind: NeighbourMind { HasTime: true } mind })
            mind.Meet(Happening.Greeted, citizen);
        return new StartInteractToNpcRes { InteractedEntity = request.InteractedEntity };
    }

    /// He takes what he likes, unless he has just said no. The thing changes hands in one step.
    GiveHandholdToNpcRes Give(Citizen citizen, GiveHandholdToNpcReq request)
    {
        if (Before(citizen, request.NpcEntity) is not { Mind: NeighbourMind { HasTime: true } mind } npc)
            throw new RefusedException("He has no time.");
        var hands = Server.Features.Get<Hands>();
        var likes = hands.ItemIn(citizen, request.HandholdCellIndex) is { } item && npc.Kind.weaponList.Contains(item)
            && !(refusals.TryGetValue((citizen.Role.Id, npc.Entity), out var since) && Now - since < Refusal);
        if (likes)
            npc.Hold(hands.TakeAway(citizen));
        else
            refusals[(citizen.Role.Id, npc.Entity)] = Now;
        mind.Answer(citizen, likes);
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
                AttackEntity = by.Entity, TargetEntity = whom.Entity, HitType = Fist, Damage = (int)blow.Amount, FirePosition = Scene.Of(by.Place),
                HitPosition = Scene.Of((by.Place + whom.Role.Place) / 2), AttackerType = 1,
            },
        });
        if (blow.Amount > 0)
            whom.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity));
    }

    internal void Add(InitNpc home, Config.Npc kind)
    {
        var lane = Server.Tables.WalkLanes.Values.FirstOrDefault(lane => lane.DistanceTo(home.position) < AtHome);
        var npc = new Npc(Universe.NewEntity(), kind, home, lane, Server.Tables.AvatarPart, Universe.Stamp);
        npc.Mind = kind.serverBehaivorType == ConfigEnum.ServerBehaviorTree.NPGuard001 ? new GuardMind(npc, this) : new NeighbourMind(npc, this);
        all.Add(npc);
        Universe.City.Entities.Add(npc);
    }
}
