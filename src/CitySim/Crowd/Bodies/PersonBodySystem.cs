using CitySim.Damage;
using Engine.Drawing;
using Engine.Physics;

namespace CitySim.Crowd.Bodies;

/// <summary>Lends body objects to people who fall or whom the game controls. The crowd draws all others.</summary>
[UpdateIn<FrameEndGroup>(Place.Last), Manual]
public sealed class PersonBodySystem : GameSystem
{
    /// <summary>Most ragdolls at the same time, because they are costly.</summary>
    const int MostFallen = 8;

    /// <summary>Speed in metres per second caused by a hit of strength 1.</summary>
    const float Push = 7.5f;

    /// <summary>Upward speed in metres per second caused by a hit of strength 1.</summary>
    const float Lift = 1.8f;

    /// <summary>Rotation in radians per second of a falling body.</summary>
    const float Tumble = 2.5f;

    /// <summary>Height in metres of the hips of a lying body above the ground.</summary>
    const float Thickness = 0.12f;

    readonly List<PersonBody> lent = [], free = [];
    Query people = null!;

    /// <summary>Returns the body object of a person, or null if the crowd draws them.</summary>
    public PersonBody? BodyOf(Entity person)
    {
        foreach (var body in lent)
            if (body.Owner == person)
                return body;
        return null;
    }

    internal bool CanLend => World.Config<PedestrianSettingsConfig>().RigType
        is not (NpcRigType.PureGPU or NpcRigType.ExternalRigHybrid);

    /// <summary>
    /// Gives a person a body object until <see cref="GiveBack"/> is called. The person continues with the current activity.
    /// </summary>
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

    /// <summary>Lets the crowd draw the person again.</summary>
    public void GiveBack(Entity person)
    {
        for (var i = 0; i < lent.Count; i++)
            if (lent[i].Owner == person)
            {
                TakeBack(i);
                return;
            }
    }

    /// <summary>
    /// Lets a person fall as a ragdoll. Returns false if there are too many ragdolls or there is no ground below; the person then falls
    /// with a clip.
    /// </summary>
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

    /// <summary>Lends body objects to all people near the camera.</summary>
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

    /// <summary>People who have fallen or were controlled by the game are removed when the system stops.</summary>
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
