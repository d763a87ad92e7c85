/*
 * Builds two rows of 40 houses from boxes, turns their side faces into window walls, and enters
 * each house in the map seen from above, which is finished after the last house and then given to
 * Graphics.
 */
namespace PicturesTests;

/// <summary>Houses along a street, built of plain boxes.</summary>
public class Blocks : PictureTest
{
    protected override void Build()
    {
        LookFrom(new Vector3(3, 1.9f, -40), new Vector3(2, 3, 40));
        ShowGround(200);
        int[] colors = [0xF6ECD9, 0xEBCFA4, 0xEDB9A2, 0xD98A66, 0xB9674E, 0xAEC2A0, 0xA3BECB, 0xE6B85C];
        var map = new MapFromAbove(new Vector2(-512, -512));
        for (var i = 0; i < 40; i++)
            for (var side = -1; side <= 1; side += 2)
            {
                // Heights run from 9 to 21.4 in steps of 3.1; i = 1 gives 9 + 2 * 3.1 = 15.2.
                var height = 9 + i * 7 % 5 * 3.1f;
                // The mask keeps the index within the eight colours, even for i = 0 and side = -1,
                // where -1 & 7 is 7.
                var mesh = new MeshBuilder().AddBox(new Vector3(0, height / 2, 0), new Vector3(12, height, 11.8f),
                    Color32.Rgb(colors[(i * 5 + side) & 7])).ToMesh();
                for (var v = 0; v < mesh.Vertices.Length; v++)
                {
                    ref var vertex = ref mesh.Vertices[v];
                    var n = (Vector3)vertex.Normal;
                    if (MathF.Abs(n.Y) > 0.5f)
                        continue;
                    vertex.Surface = new Surface(SurfaceKind.WindowWall, Extra: 0x88);
                    // One of the two products is 0 on a wall, so the first coordinate runs along
                    // it, one unit per 3 m. The second counts storeys of 3.1 m.
                    vertex.Uv = new Vector2((vertex.Position.X * n.Z + vertex.Position.Z * n.X) / 3 + 50 + i * 10,
                        vertex.Position.Y / 3.1f);
                }
                map.AddHouse(new Vector2(side * 15, i * 12 - 50), new Vector2(12, 12), 0, height);
                Show(mesh, new Vector3(side * 15, 0, i * 12 - 50), Material.FarWalls);
            }
            map.Finish();
        Graphics.FromAbove = map;
    }
}
