/*
 * Draws the parts of a dog and a pigeon and writes a template for each that puts them together.
 * Add runs the drawing of a part twice and stores a fine and a coarse mesh; Part then makes a node
 * that refers to both by path, so the names given to Add and Part must be equal. Each moving part
 * is drawn with its joint at the origin, and the position given to Part puts that joint on the
 * body. Write comes last, since it collects the renderers from the finished tree.
 */
using City.Vehicles;

namespace City.Neighbours;

/// <summary>Makes the templates of the dog and the pigeon: a body, and parts that the game moves in their joints.</summary>
public sealed class Animals : IRecipe
{
    /// <summary>
    /// Afar is the ending of the coarse mesh, the name of the node that shows it and what Write
    /// looks for, so these three can't drift apart.
    /// </summary>
    const string Folder = "Prefab/Character/Npc/", Afar = "Afar";

    /// <summary>Distance in metres up to which an animal is drawn finely.</summary>
    const float NearUntil = 9;

    /// <summary>Distance in metres up to which an animal is drawn at all.</summary>
    const float Until = 90;

    public void Make(IOutput output)
    {
        MakeDog(output);
        MakePigeon(output);
    }

    static void MakeDog(IOutput output)
    {
        const int fur = 0xB9763F, dark = 0x8A5227, white = 0xF6EBD8;
        Add(output, "DogBody", static (shaper, ball) =>
        {
            // The body lies along z; the neck follows.
            shaper.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, .44f, 0);
            // Each pair is a radius and a position along the axis. The rotation turns the y axis
            // to z, so the list runs from the rump at -.34 to the chest at .33, with tiny radii at
            // both ends to close the body.
            shaper.With(fur).Lathe(new(0, 0, 0), 16, (.01f, -.34f), (.075f, -.31f), (.108f, -.24f), (.112f, -.14f), (.106f, -.02f),
                (.118f, .1f), (.125f, .19f), (.1f, .28f), (.01f, .33f));
            // Without this reset, the neck and the collar would be turned and lifted like the
            // body.
            shaper.Place = Matrix4x4.Identity;
            // The neck starts inside the body, which hides its open end, and stops close to the
            // joint of the head at (0, .62, .31).
            shaper.Tube(12, .105f, .072f, new(0, .45f, .17f), new(0, .53f, .26f), new(0, .64f, .32f));
            shaper.With(0xD9442B).Lathe(new(0, .53f, .3f), 12, (.082f, 0), (.088f, .012f), (.082f, .028f));
        });
        // The head's joint is at the end of the neck.
        Add(output, "DogHead", static (shaper, ball) =>
        {
            shaper.Crown([(new(0, .05f, .05f), new(.088f, .085f, .095f)), (new(0, .02f, .155f), new(.048f, .042f, .085f))],
                ball, white, fur);
            shaper.With(0x2B2320).Box(new(0, .04f, .236f), new(.032f, .024f, .02f), .008f);
            // The sign of x mirrors the eye and the ear to the other side.
            foreach (var side in new[] { -1, 1 })
            {
                shaper.With(0x2B2320).Tube(6, .012f, .012f, new(side * .045f, .075f, .122f), new(side * .048f, .075f, .134f));
                shaper.Crown([(new(side * .088f, .06f, .02f), new(.02f, .07f, .038f))], ball, dark, dark);
            }
        });
        // One mesh serves all four legs, so it is symmetrical around x = 0. The white tube starts
        // 1 cm above the end of the brown one, which leaves no gap between the colours.
        Add(output, "DogLeg", static (shaper, ball) =>
        {
            shaper.With(fur).Tube(8, .05f, .03f, default, new(0, -.17f, .005f));
            shaper.With(white).Tube(8, .03f, .026f, new(0, -.16f, .005f), new(0, -.35f, 0));
            shaper.Crown([(new(0, -.355f, .018f), new(.034f, .026f, .05f))], ball, white, white);
        });
        Add(output, "DogTail", static (shaper, ball) =>
        {
            shaper.With(fur).Tube(7, .03f, .022f, default, new(0, .1f, -.07f), new(0, .2f, -.07f));
            shaper.With(white).Tube(7, .022f, .006f, new(0, .19f, -.07f), new(0, .27f, -.04f));
        });
        // The joints fit the lengths of the parts. The paw reaches down to -.355 - .026 = -.381
        // and the joint of the leg is at .385, so the dog stands 4 mm above zero. A longer leg
        // needs a higher joint.
        Write(output, "Dog", new Node("Dog") { Tag = "Npc", Layer = "Npc" }.Hold(
            Part("Body", "DogBody"), Part("Head", "DogHead", new(0, .62f, .31f)),
            Part("Tail", "DogTail", new(0, .5f, -.3f)), Part("LegFL", "DogLeg", new(-.075f, .385f, .2f)),
            Part("LegFR", "DogLeg", new(.075f, .385f, .2f)),
            Part("LegBL", "DogLeg", new(-.075f, .385f, -.22f)), Part("LegBR", "DogLeg", new(.075f, .385f, -.22f))));
    }

    static void MakePigeon(IOutput output)
    {
        const int grey = 0x8D99A6, light = 0xBAC4CD, neck = 0x4E6F6A;
        Add(output, "PigeonBody", static (shaper, ball) =>
        {
            shaper.Crown([(new(0, .13f, 0), new(.06f, .06f, .1f)), (new(0, .15f, .06f), new(.045f, .05f, .05f))], ball, light, grey);
            // The folded wings on the pigeon's back.
            foreach (var side in new[] { -1, 1 })
                shaper.Crown([(new(side * .046f, .145f, -.035f), new(.018f, .036f, .095f))], ball, 0x5A6470, light);
            shaper.Crown([(new(0, .2f, .085f), new(.028f, .05f, .028f)), (new(0, .245f, .095f), new(.03f, .03f, .033f))], ball, neck, grey);
            shaper.With(0x3A3F46).Tube(5, .009f, .002f, new(0, .24f, .122f), new(0, .232f, .152f));
            foreach (var side in new[] { -1, 1 })
            {
                shaper.With(0xE8662F).Tube(5, .007f, .007f, new(side * .028f, .253f, .11f), new(side * .031f, .253f, .112f));
                // One tube makes leg and foot: it goes down almost to the ground and then bends
                // forward.
                shaper.With(0xD8684F).Tube(4, .007f, .006f, new(side * .022f, .08f, 0), new(side * .024f, .004f, .004f),
                    new(side * .024f, .004f, .035f));
            }
            shaper.With(0x5A6470).Quad(new(-.02f, .15f, -.06f), new(.02f, .15f, -.06f), new(.034f, .115f, -.2f), new(-.034f, .115f, -.2f));
            // These are the same corners in reverse order, as a quad is visible from one side only
            // and the tail is also seen from below.
            shaper.Quad(new(-.034f, .115f, -.2f), new(.034f, .115f, -.2f), new(.02f, .15f, -.06f), new(-.02f, .15f, -.06f));
        });
        // The wing is flat and has no balls, so it ignores that argument. Its inner edge is at x =
        // 0, where it turns, and the outer sheet starts at the two points at which the inner one
        // ends.
        foreach (var (name, side) in new[] { ("PigeonWingL", -1), ("PigeonWingR", 1) })
            Add(output, name, (shaper, _) =>
            {
                shaper.With(light);
                Sheet(new(0, 0, .06f), new(side * .12f, .005f, .055f), new(side * .12f, .005f, -.06f), new(0, 0, -.08f));
                shaper.With(0x5A6470);
                Sheet(new(side * .12f, .005f, .055f), new(side * .24f, 0, .0f), new(side * .22f, 0, -.05f), new(side * .12f, .005f, -.06f));

                void Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
                {
                    shaper.Quad(a, b, c, d);
                    shaper.Quad(d, c, b, a);
                }
            });
        // The node Bird holds body and wings, so that they can be moved together without moving
        // the root.
        Write(output, "Pigeon", new Node("Pigeon") { Tag = "Npc", Layer = "Npc" }.Hold(new Node("Bird").Hold(Part("Body", "PigeonBody"),
            Part("WingL", "PigeonWingL", new(-.045f, .165f, .02f)), Part("WingR", "PigeonWingR", new(.045f, .165f, .02f)))));
    }

    /// <summary>Writes a template whose parts are in the tree where the game moves them, each with a fine and a coarse mesh.</summary>
    static void Write(IOutput output, string name, Node root)
    {
        // Every part has a renderer of its own and one in its child Afar, and the end of the path
        // tells them apart. The name of a part must therefore not end in Afar itself. The dog has
        // seven paths in each group.
        var parts = root.PathsOf("MeshRenderer").ToLookup(static path => path.EndsWith(Afar, StringComparison.Ordinal));
        root.With("LevelGroup", ("Authored", new[] { (Until: NearUntil, Parts: parts[false]), (Until: Until, Parts: parts[true]) }
            .Select(static level => new Dictionary<string, object> { ["Until"] = level.Until, ["Renderers"] = level.Parts })));
        output.AddText($"{Folder}{name}.prefab", root.Write(), "template");
    }

    /// <summary>
    /// The coarse mesh hangs below the fine one without an offset, so it follows each movement of
    /// the joint.
    /// </summary>
    static Node Part(string name, string mesh, Vector3 joint = default) => new Node(name, joint)
        .With("MeshRenderer", ("Mesh", $"{Folder}{mesh}.mesh"))
        .Hold(new Node(Afar).With("MeshRenderer", ("Mesh", $"{Folder}{mesh}{Afar}.mesh")));

    /// <summary>
    /// Adds a fine mesh with balls of 80 triangles, and a coarse one with 20 for greater distances. The wind doesn't move them.
    /// </summary>
    static void Add(IOutput output, string name, Action<Shaper, int> draw)
    {
        // The coarse mesh starts at NearUntil, the distance at which Write changes the level. As
        // draw runs once for each mesh, it must not keep anything between the two runs.
        foreach (var (ending, ball, from) in new[] { ("", 1, 0), (Afar, 0, NearUntil) })
        {
            var shaper = new Shaper { Roundness = ball == 0 ? 0.4f : 1 };
            draw(shaper, ball);
            var mesh = shaper.ToMesh();
            // The loop runs by reference so that the changed vertices land in the mesh itself. It
            // replaces the whole surface, including what draw chose with the colour, and must come
            // before the mesh is handed over.
            foreach (ref var vertex in mesh.Vertices.AsSpan())
                vertex = vertex with { Surface = new Surface(SurfaceKind.Matte) };
            output.AddLevel($"{Folder}{name}{ending}.mesh", mesh, from);
        }
    }
}
