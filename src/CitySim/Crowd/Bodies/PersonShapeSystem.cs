namespace CitySim.Crowd.Bodies;

/// <summary>Gives people near the player a scene object made by the game, in addition to or instead of the crowd's drawing.</summary>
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

    /// <summary>Moves the object to its owner. Called once per frame, like the drawing of the crowd.</summary>
    protected override void Move(CityBody body)
    {
        var place = World.Read<LocalTransform>(body.Owner);
        body.Transform.SetPose(place.Position, place.Rotation);
    }
}
