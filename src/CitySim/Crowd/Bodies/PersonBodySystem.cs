using CitySim.Damage;
using Engine.Drawing;
using Engine.Physics;

namespace CitySim.Crowd.Bodies;

/// Lends bodies of scene objects to people with whom the game has to do: whoever falls, and whom it asks for. The crowd draws
/// all others.
[UpdateIn<FrameEndGroup>(Place.Last), Manual]
public sealed class PersonBodySystem : GameSystem
{
    /// More at once are many limbs to work out, and nobody looks at each of them.
    const int MostFallen = 8;

    /// Metres a second for a blow of strength 1, and upwards; how fast one turns head over heels, in radians a second.
    const float Push = 7.5f, Lift = 1.8f, Tumble = 2.5f;

    /// Metres below the hips at which a lying body touches the ground.
    const float Thickness = 0.12f;

    readonly List<PersonBody> lent = [], free = [];
    Query people = null!;

    /// Null for somebody whom the crowd draws.
    public PersonBody? BodyOf(Entity person)
    {
        foreach (var body in lent)
            if (body.Owner == person)
                return body;
        return null;
    }

    internal bool CanLend => World.Config<PedestrianSettingsConfig>().RigType
        is not (NpcRigType.PureGPU or NpcRigType.ExternalRigHybrid);

    /// From now on until he is given back. He goes on with what he does.
    public PersonBody Lend(Entity person)
    {
        if (BodyOf(person) is { } known)
            return known;
        var catalogue = World.Config<CrowdCatalogue>();
        var look = World.Read<PedestrianSkinComponent>(person);
        var at = free.FindLastIndex(body => body.Kind == look.Figure);
        var body = at < 0 ? PersonBody.Make(catalogue, look.Figure) : free[at];
        if (at >= 0)
            free.RemoveAt(at);
        body.Join(person, catalogue.ColorsOf(look), look.Outfit,
            World.Read<AnimationStateComponent>(person), World.Read<LocalTransform>(person));
        World.Switch<GPUSkinTag>(person, false);
        lent.Add(body);
        return body;
    }

    /// The crowd draws him again.
    public void GiveBack(Entity person)
    {
        for (var i = 0; i < lent.Count; i++)
            if (lent[i].Owner == person)
            {
                TakeBack(i);
                return;
            }
    }

    /// Pushed over, as his limbs will. False when he has to fall by a clip: too many lie about, or there is no ground to lie on.
    internal bool TryFall(Entity person, in HealthComponent blow)
    {
        var place = World.Read<LocalTransform>(person).Position;
        if (!CanLend || lent.Count(static body => body.IsRagdoll) >= MostFallen
            || !PhysicsWorld.Ray(place + Vector3.UnitY, -Vector3.UnitY, out _, 2,
            Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings"), TriggerRule.Ignore))
            return false;
        var way = blow.HitDirection with { Y = 0 } * blow.ForceMultiplier;
        Lend(person).Fall(way * Push + Vector3.UnitY * (Lift * blow.ForceMultiplier), Vector3.Cross(Vector3.UnitY, way) * -Tumble);
        World.Switch<CustomMovementTag>(person, true);
        return true;
    }

    protected override void OnCreate() => people = Query().All<PedestrianSkinComponent, StateComponent, LocalTransform, GPUSkinTag>();

    protected override void OnUpdate()
    {
        if (World.Config<PedestrianSettingsConfig>() is { RigType: NpcRigType.HybridLegacy or NpcRigType.HybridAndGPU } config
            && Camera.Main is { } camera)
            ShareOut(camera.Transform.Position, config.BodyDistance);
        for (var i = lent.Count - 1; i >= 0; i--)
        {
            var body = lent[i];
            if (!World.Exists(body.Owner))
            {
                TakeBack(i);
                continue;
            }
            ref var place = ref World.Write<LocalTransform>(body.Owner);
            if (body.IsRagdoll)
                place.Position = body.Hips.Position - new Vector3(0, Thickness, 0);
            else if (World.IsOn<CustomMovementTag>(body.Owner))
                (place.Position, place.Rotation) = (body.Transform.Position, body.Transform.Rotation);
            else
            {
                body.Transform.SetPose(place.Position, place.Rotation);
                body.Follow(World.Read<AnimationStateComponent>(body.Owner));
            }
            body.ShowLevel();
        }
    }

    /// To all who are seen from near.
    void ShareOut(Vector3 eye, float reach)
    {
        for (var i = lent.Count - 1; i >= 0; i--)
            if (World.Exists(lent[i].Owner) && !World.IsOn<CustomMovementTag>(lent[i].Owner)
                && !IsSeenFrom(eye, lent[i].Transform.Position, reach * 1.1f))
                TakeBack(i);
        foreach (var rows in people)
        {
            var places = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (IsSeenFrom(eye, places[i].Position, reach))
                    Lend(rows.Entities[i]);
        }

        static bool IsSeenFrom(Vector3 eye, Vector3 place, float reach) =>
            Vector3.DistanceSquared(eye, place) < reach * reach && PoolEntitySystem.IsSeen(place);
    }

    /// Who has fallen, or was led by the game, is gone afterwards.
    protected override void OnStopRunning()
    {
        for (var i = lent.Count - 1; i >= 0; i--)
        {
            if (World.IsOn<CustomMovementTag>(lent[i].Owner))
                World.Destroy(lent[i].Owner);
            TakeBack(i);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var body in (ReadOnlySpan<PersonBody>)[.. lent, .. free])
            body.Object.Alive()?.DestroyNow();
    }

    void TakeBack(int at)
    {
        if (World.Exists(lent[at].Owner))
            World.Switch<GPUSkinTag>(lent[at].Owner, true);
        lent[at].Leave();
        free.Add(lent[at]);
        lent.RemoveAt(at);
    }
}
