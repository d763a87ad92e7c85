using System.Numerics;
using Engine.Drawing;

namespace GameTests;

public class DynamicEntityTests
{
    const int Together = 5;

    /// <summary>
    /// Many equal parts are drawn together and few one by one. Either way each is drawn where its object is, whatever other parts come and
    /// go.
    /// </summary>
    [Fact]
    public void Moving_parts_are_drawn_where_they_are()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        var mesh = new Mesh(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)));
        var parts = Enumerable.Range(0, Together + 2).Select(MakePart).ToList();
        AssertPlaces();

        // Removes parts from the middle of the list, so that the last one takes the free place, until too few are left to be drawn
        // together.
        foreach (var _ in Enumerable.Range(0, 4))
        {
            var gone = parts[parts.Count / 2];
            parts.Remove(gone);
            gone.Object.IsActive = false;
            Assert.True(gone.Get<MeshRenderer>()!.IsEnabled);
            AssertPlaces();
        }
        parts.Add(MakePart(9));
        parts.Add(MakePart(10));
        AssertPlaces();

        DynamicEntity MakePart(int number)
        {
            var part = new SceneObject($"part {number}", active: false);
            part.Add<MeshRenderer>().Mesh = mesh;
            part.Transform.Position = new Vector3(number, 0, 0);
            var entity = part.Add<DynamicEntity>();
            entity.minInstancingCount = Together;
            part.IsActive = true;
            return entity;
        }

        void AssertPlaces()
        {
            foreach (var part in parts)
                part.Transform.Position += Vector3.UnitY;
            clock.Advance(1);
            loop.Step();
            EntityRender.Update();
            var wanted = parts.Select(static part => part.Transform.Position).OrderBy(static place => place.X);
            Assert.Equal(wanted, Shown().OrderBy(static place => place.X));
            Assert.All(parts, static part => Assert.False(part.Get<MeshRenderer>()!.IsEnabled));
        }

        // Parts that are drawn one by one are objects; the others stand in the list of their kind.
        IEnumerable<Vector3> Shown()
        {
            var alone = Scene.FindAll<MeshRenderer>().Where(renderer => renderer.Mesh == mesh && renderer.IsRunning)
                .Select(static renderer => renderer.Transform.Position).ToArray();
            var probe = new EntityDirectInstance
                { instanceId = 1, mesh = mesh, materials = [Material.Standard], minInstancingCount = Together };
            EntityRender.Register(probe, out var batch, out var slot);
            var all = batch.matrixs.Take(slot).Select(static matrix => matrix.Translation).ToArray();
            EntityRender.UnRegister(probe);
            return slot < Together ? alone : all;
        }
    }
}
