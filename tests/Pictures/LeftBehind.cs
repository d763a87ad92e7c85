/*
 * Leaves marks of several kinds on a wall and on the ground, some of them close to an edge. Build
 * defines the layers, sets up the two solids and lets one step pass before it makes any marks,
 * because Leave finds its surface with a ray through the physics world.
 */
using Engine.Physics;
using Veyra.World.City;
using Veyra.Stage.Effects;

namespace PicturesTests;

/// <summary>Marks of bullets, fire, blood and paint on a wall and on the ground. None hangs over an edge.</summary>
public class LeftBehind : PictureTest
{
    protected override void Build()
    {
        // The index in this list becomes the layer's number, so "Grounds" is 8, the layer that
        // Solid uses.
        string[] layers = ["Default", "Bridges", "SmallBuildings", "Sundries", "Car", "NpcCar", "RemoteCar", "Water", "Grounds",
            "Player", "PlayerBones"];
        for (var i = 0; i < layers.Length; i++)
            Layers.Define(i, layers[i]);
        Solid(new Vector3(20, 1, 20), new Vector3(0, -0.5f, 0), 0xD6C5AC);
        Solid(new Vector3(5, 2.4f, 0.4f), new Vector3(0, 1.2f, 2), 0xEBCFA4);
        LookFrom(new Vector3(0.6f, 2.1f, -2.6f), new Vector3(0, 0.8f, 1.6f));
        Stage.Step();
        for (var i = 0; i < 9; i++)
        {
            // The wall's front is at z = 2 - 0.2 = 1.8. The nine hits run from x = -2.2 to -0.84
            // in a wave.
            var place = new Vector3(-2.2f + i * 0.17f, 1.5f + 0.25f * MathF.Sin(i * 1.9f), 1.8f);
            BulletHits.OnLand(place with { Z = 0 }, place);
        }
        // Only the last six of eight splashes of paint remain.
        var paint = new SceneObject("Paint").Add<PaintableObjectsManager>();
        // Seven splashes run from x = -2.1 to 1.2. The eighth is larger and sits at (2.3, 2.2), so
        // it would reach past the wall's edges at 2.5 and 2.4.
        for (var i = 0; i < 8; i++)
            paint.AddPaintPoint(new Vector3(i < 7 ? -2.1f + i * 0.55f : 2.3f, i < 7 ? 2.1f : 2.2f, 1.7f),
                i % 2 == 0 ? Color32.Rgb(0x3F8F8C) : Color32.Rgb(0xF0573F), i < 7 ? 0.2f : 0.5f);
        Leave(MarkKind.Blood, new Vector3(1.4f, 0.9f, 0), Vector3.UnitZ, 0.6f, 0x9C1F1F);
        ExplosionComp.CreateExplosionEffect(new Vector3(-2.2f, 0.5f, -0.2f));
        Leave(MarkKind.Blood, new Vector3(1, 1, 0.7f), -Vector3.UnitY, 0.9f, 0x9C1F1F);
    }

    static void Leave(MarkKind kind, Vector3 from, Vector3 way, float size, int color)
    {
        // A ray that meets nothing leaves no mark.
        if (PhysicsWorld.Ray(from, way, out var hit))
            SurfaceMarks.Leave(kind, hit, size, Color32.Rgb(color));
    }

    static void Solid(Vector3 size, Vector3 place, int color)
    {
        var solid = Show(MeshBuilder.Box(size, Color32.Rgb(color)), place).Object;
        solid.Layer = 8;
        solid.Add<BoxCollider>().Size = size;
    }
}
