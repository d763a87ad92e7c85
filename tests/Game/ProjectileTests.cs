using System.Numerics;
using Engine.Physics;

namespace GameTests;

public class ProjectileTests
{
    [Fact]
    public void Flies_through_itself_and_stops_at_the_wall()
    {
        Layers.Define(0, "Default");
        Layers.Define(6, "Grounds");
        var thing = new SceneObject("thing") { Layer = 6 };
        thing.Add<SphereCollider>().Center = new Vector3(0, 0, 2);
        var wall = new SceneObject("wall") { Layer = 6 };
        wall.Transform.Position = new Vector3(0, 0, 5);
        wall.Add<BoxCollider>();
        var entity = thing.Add<Thing>();
        var flight = entity.AddComp<ProjectileComp>()!;
        var straight = new Straight();
        flight.AddMovement(straight);
        for (var i = 0; i < 10; i++)
            entity.Comps!.UpdateComps(0.1f);
        Assert.Equal((4.5f, 1), (thing.Transform.Position.Z, straight.Hits));
        entity.Comps!.UpdateComps(0.1f);
        Assert.False(entity.HasComp<ProjectileComp>());
    }

    sealed class Thing : BaseEntity
    {
        public override EntitySyncType EntitySyncType => EntitySyncType.LocalEntity;

        public override ulong GetId() => 1;

        protected override void Awake() => comps = CompCollection.Create();
    }

    sealed class Straight : IProjectileMovementStrategy
    {
        public int Hits { get; private set; }

        public void AddCompletedCallback(Action onCompleted) { }

        public void UpdateMovement(ProjectileComp projectileComp, float deltaTime) =>
            projectileComp.AddIdealPosition(new Vector3(0, 0, 10 * deltaTime));

        public void OnCollision(ProjectileComp projectileComp, Ray ray, Hit hit)
        {
            Hits++;
            projectileComp.IsCompleted = true;
        }

        public void Dispose() { }
    }
}
