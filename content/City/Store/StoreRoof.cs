/*
 * Builds the open top of the store, where a match ends at the way out beside a helicopter. Draw
 * makes the mesh and fills the inherited Solids, so it has to run before they are read.
 * DrawHelicopter needs no instance and makes a separate mesh, and Furnish joins the meshes with
 * the lift, the lamps and the exit trigger. StorePlan gives the places of helicopter and exit in
 * store coordinates, so the middle of the roof is subtracted from them.
 */
using City.Vehicles;

namespace City.Store;

/// <summary>Draws the roof of the department store at night, with a helicopter.</summary>
sealed class StoreRoof : StorePart
{
    internal MeshData Draw()
    {
        S.With(0x59606B).Floor(new Vector3(Left, 0, Front), new Vector3(Left, 0, Back), new Vector3(Right, 0, Back),
            new Vector3(Right, 0, Front));
        Block(new Vector3(0, -0.5f, 0), new Vector3(StorePlan.Width + 1, 1, StorePlan.Depth + 1));
        foreach (var side in new[] { -1, 1 })
        {
            // The extra 0.4 m of length lets the side parapets meet the outer edges of the front
            // and back ones.
            Parapet(new Vector3(side * Right, 0.55f, 0), new Vector3(0.4f, 1.1f, StorePlan.Depth + 0.4f));
            Parapet(new Vector3(0, 0.55f, side * Back), new Vector3(StorePlan.Width, 1.1f, 0.4f));
        }
        // The lift ends in a small hut.
        var lift = StorePlan.Lift with { Y = 0, Z = Back };
        // The hut's front is exactly at Back, the plane against which DrawLift sets the doors.
        Wall(0xB9674E, lift + new Vector3(0, 1.6f, 0.9f), new Vector3(4, 3.2f, 1.8f));
        DrawLift("R");
        foreach (var (x, z) in new[] { (-15f, 9f), (-15, -9), (14, -9) })
        {
            Wall(0x8E969F, new Vector3(x, 0.7f, z), new Vector3(2.4f, 1.4f, 1.8f));
            S.With(0x3A3F4B).Lathe(new Vector3(x, 1.4f, z), 20, (0.7f, 0), (0.7f, 0.12f), (0.5f, 0.12f), (0.5f, 0.02f), (0, 0.02f));
        }
        DrawPad();
        return S.ToMesh();
    }

    /// <summary>Returns the helicopter as a mesh of its own, since it flies away.</summary>
    internal static MeshData DrawHelicopter()
    {
        // Drawn around its own origin, with only the turn of 0.6 radians; Furnish sets the place.
        var shaper = new Shaper { Place = Matrix4x4.CreateRotationY(0.6f) };
        Craft.Helicopter.Draw(shaper, Detail.Near);
        return shaper.ToMesh();
    }

    internal Node Furnish(string mesh, string skyline, string helicopter)
    {
        // Relative to the roof this is (2.4, 0, -2). DrawPad computes it the same way, so the
        // painted ring and the trigger coincide.
        var ring = StorePlan.WayOut - StorePlan.Middle(StorePlan.Roof);
        return new Node("Roof", StorePlan.Middle(StorePlan.Roof)).With("MeshRenderer", ("Mesh", mesh)).Hold(
            new Node("Skyline").With("MeshRenderer", ("Mesh", skyline), ("Shadows", "None")),
            new Node("Helicopter", StorePlan.Helicopter - StorePlan.Middle(StorePlan.Roof) + new Vector3(0, 0.03f, 0))
                .With("MeshRenderer", ("Mesh", helicopter)),
            MakeLift("Roof"), Light(StorePlan.Lift + new Vector3(0, 2.6f, 1), 8), Light(ring + new Vector3(0, 2.2f, 0), 9, 0.9f, "#9CFFC8"),
            new Node("WayOut", ring)
                .With("SphereCollider", ("Radius", StorePlan.WayOutRadius), ("IsTrigger", true)).With("LevelExitPoint"));
    }

    void Parapet(Vector3 center, Vector3 size)
    {
        S.With(0xC9B79C).Box(center, size, 0.03f);
        // The collider is higher than the parapet, so that players can't climb over it.
        Block(center with { Y = 2.5f }, size with { Y = 5 });
    }

    void DrawPad()
    {
        var middle = StorePlan.Helicopter - StorePlan.Middle(StorePlan.Roof);
        // Pad, marking and exit ring end at 0.02, 0.03 and 0.04 m, so that each shows above the
        // one it overlaps.
        S.With(0x3F4650).Lathe(middle, 40, (6.4f, 0.005f), (6.4f, 0.02f), (0, 0.02f));
        S.With(Paints.Marking).Lathe(middle, 40, (5.9f, 0.021f), (5.9f, 0.03f), (5.5f, 0.03f), (5.5f, 0.021f));
        for (var i = 0; i < 12; i++)
        {
            // Lamps stand every 30 degrees, at a radius of 6.2 m between the marking and the pad's
            // edge.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            S.With(0x9CFFC8, SurfaceKind.Lamp, glow: 220)
                .Box(middle + new Vector3(sin * 6.2f, 0.06f, cos * 6.2f), new Vector3(0.16f, 0.1f, 0.16f), 0.03f);
        }
        // The helicopter's node has no collider, so this box blocks players. It belongs to the
        // store's solids and doesn't move with the mesh.
        Block(middle + new Vector3(0, 1.2f, 0), new Vector3(2.2f, 2.4f, 3.6f));
        var ring = StorePlan.WayOut - StorePlan.Middle(StorePlan.Roof);
        S.With(0x58C98B, SurfaceKind.Lamp, glow: 160).Lathe(ring, 40, (StorePlan.WayOutRadius, 0.022f), (StorePlan.WayOutRadius, 0.04f),
            (StorePlan.WayOutRadius - 0.14f, 0.04f), (StorePlan.WayOutRadius - 0.14f, 0.022f));
    }
}
