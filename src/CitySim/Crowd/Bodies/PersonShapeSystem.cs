namespace CitySim.Crowd.Bodies;

/// Gives everybody near the player a scene object of the game's own, which goes with him: beside what the crowd draws, or instead of it.
[UpdateIn<FrameEndGroup>(Place.Last), Manual]
public sealed class PersonShapeSystem : BodySystem
{
    public Func<SceneObject>? MakeShape { get; set; }

    protected override float Near => World.Config<PedestrianSettingsConfig>().BodyDistance;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<Config<PedestrianSettingsConfig>>();
    }

    protected override void OnUpdate()
    {
        if (World.Config<PedestrianSettingsConfig>().RigType is NpcRigType.HybridShapeGPU or NpcRigType.ExternalRigHybrid)
            base.OnUpdate();
        else
            OnStopRunning();
    }

    protected override Query FindOwners() => Query().All<StateComponent, PedestrianSkinComponent, LocalTransform>();

    protected override int KindOf(Entity owner) => 0;

    protected override CityBody Make(Entity owner, int kind)
    {
        var body = CityBody.Make("Npc", kind);
        MakeShape?.Invoke().Transform.SetParent(body.Transform, false);
        return body;
    }

    /// In each frame, as those whom the crowd draws.
    protected override void Move(CityBody body)
    {
        var place = World.Read<LocalTransform>(body.Owner);
        body.Transform.SetPose(place.Position, place.Rotation);
    }
}
