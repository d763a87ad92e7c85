/*
 * Rebuilds the set of drawn people on every update. Drawn is emptied first, then people with an
 * enabled GPUSkinTag are added with skin, animation and transform, while those whose tag is
 * disabled add just a shadow at their position. Without a Drawn, updates do nothing.
 */
using CitySim.Crowd.Bodies;

namespace CitySim.Crowd;

/// <summary>Draws the crowd once per frame.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class PedestrianDrawSystem : GameSystem
{
    Query people = null!, others = null!;

    public DrawnPeople? Drawn { get; set; }

    protected override void OnCreate()
    {
        people = Query().All<PedestrianSkinComponent, AnimationStateComponent, LocalTransform, GPUSkinTag>();
        others = Query().All<PedestrianSkinComponent, LocalTransform>().Disabled<GPUSkinTag>();
    }

    protected override void OnUpdate()
    {
        if (Drawn == null)
            return;
        Drawn.Clear();
        var hasBodiesAlone = World.Config<PedestrianSettingsConfig>().RigType
            is NpcRigType.HybridLegacy or NpcRigType.ExternalRigHybrid;
        foreach (var rows in people)
        {
            // Officers have no body objects, so the crowd always draws them.
            if (hasBodiesAlone && rows.Has<StateComponent>())
                continue;
            var skins = rows.Read<PedestrianSkinComponent>();
            var animations = rows.Read<AnimationStateComponent>();
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                Drawn.Add(skins[i], animations[i], transforms[i]);
        }
        // The rig type isn't checked here, so these shadows are added under every RigType.
        foreach (var rows in others)
            foreach (var i in rows)
                Drawn.AddShadow(rows.Read<LocalTransform>()[i].Position);
    }

    /// <summary>
    /// Only OnUpdate empties Drawn otherwise, so the people of the last frame would stay in it once
    /// updates stop.
    /// </summary>
    protected override void OnStopRunning() => Drawn?.Clear();

    protected override void OnDestroy() => Drawn?.Root.Alive()?.DestroyNow();
}
