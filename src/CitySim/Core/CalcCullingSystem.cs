namespace CitySim.Core;

/// <summary>
/// Sets tags on each entity by its distance from the player's camera. Other systems use the tags to choose which entities they update.
/// </summary>
[UpdateIn<CullSimulationGroup>]
public sealed class CalcCullingSystem : GameSystem
{
    Query culled = null!;

    protected override void OnCreate()
    {
        Require<Config<CullConfig>>();
        Require<CullPointTag>();
        culled = Query().All<CullStateComponent, LocalTransform>().None<PooledEventTag>();
    }

    protected override void OnUpdate() => Parallel(culled, new CalcCullJob
    {
        Config = World.Config<CullConfig>(),
        Center = World.CullPoint,
    });

    /// <summary>Adds the components that culling needs. The entity starts as active but out of close view.</summary>
    public static void AddComponents(EntityWorld world, Entity entity)
    {
        world.Add(entity, new CullStateComponent { State = CullState.CloseToCamera });
        world.Add<InPermittedRangeTag>(entity);
        world.Add<InViewOfCameraTag>(entity);
        world.Add<CulledEventTag>(entity);
        world.Switch<InViewOfCameraTag>(entity, false);
        world.Switch<CulledEventTag>(entity, false);
    }

    struct CalcCullJob : IJob
    {
        public CullConfig Config;
        public Vector3 Center;

        public readonly void Execute(in Rows rows)
        {
            var states = rows.Read<CullStateComponent>();
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                var state = Config.StateAt(Vector3.DistanceSquared(transforms[i].Position, Center));
                if (state == states[i].State)
                    continue;
                rows.Write<CullStateComponent>()[i].State = state;
                rows.Switch<CulledEventTag>(i, state == CullState.Culled);
                rows.Switch<InPermittedRangeTag>(i, state == CullState.CloseToCamera);
                rows.Switch<InViewOfCameraTag>(i, state == CullState.InViewOfCamera);
            }
        }
    }
}
