/*
 * Makes the meshes of heads, eyes, brows, mouths, noses, beards and earrings for one figure.
 * Pieces yields names with functions, and a mesh is sculpted only when its function is called.
 * Strokes are laid on the usual head, noses and beards are grown from it, and only Head uses the
 * varied forehead and jaw; this is why the other pieces don't need a version for each head. Shapes
 * are distance functions, negative inside, and places are relative to the middle of the head in
 * units of its size. The share of triangles decides which strokes remain.
 */
namespace People.Faces;

/// <summary>Makes the pieces of faces. All of them except the head hang on a bone and fit every head.</summary>
sealed class FaceMaker
{
    /// <summary>Area in square metres below which a dab is left out of coarse meshes.</summary>
    const float SmallestDab = .000014f;

    /// <summary>Share of triangles below which brows and mouths are one stroke each.</summary>
    const float OneStroke = .5f;

    /// <summary>Share of triangles below which only the eyes are drawn.</summary>
    const float NoStroke = .1f;

    /// <summary>Colour of cheeks; it is multiplied with the colour of the skin.</summary>
    internal static readonly Color32 Blush = Color32.Rgb(0xFBE2DB);

    /// <summary>
    /// White leaves the colour of the skin as it is, since the two are multiplied.
    /// </summary>
    static readonly Color32 white = new(255, 255, 255), gold = Color32.Rgb(0xE3B04F);

    readonly Figure figure;
    readonly float detail;
    /// <summary>
    /// The usual head has ears but no nose. Nose adds its own, and a second one below it would show
    /// through the smaller shapes.
    /// </summary>
    readonly Shape usual, neck, body;
    readonly Vector3 center;
    readonly float size;

    /// <summary><paramref name="detail"/> is the share of triangles that the pieces of the face keep.</summary>
    internal FaceMaker(Figure figure, float detail = 1)
    {
        this.figure = figure;
        this.detail = detail;
        center = figure.HeadCenter;
        size = figure.HeadSize;
        usual = HeadShape.Of(figure, hasNose: false);
        neck = Tailor.Neck(figure);
        // Needs the head and neck from the lines above, so it comes last. Start hands this whole
        // body to each sculptor.
        body = usual.Join(neck).Join(Shape.Loft(figure.Torso));
    }

    /// <summary>
    /// The names are keys that Strangers spells out too, so a renamed piece must be renamed there.
    /// Five foreheads and five jaws give 25 heads.
    /// </summary>
    internal IEnumerable<(string Name, Func<MeshData> Make)> Pieces()
    {
        foreach (var forehead in Forehead.All)
            foreach (var jaw in Jaw.All)
                yield return ($"Heads/{forehead.Name}/{jaw.Name}", () => Head(forehead, jaw));
        // Eyes skip FromHere, so they are still painted at a share of .1 or less, where brows and
        // mouths have no strokes left.
        foreach (var (name, dabs) in Features.Eyes)
            yield return ($"Eyes/{name}", () => Paint(dabs, "Eyes"));
        foreach (var (name, dabs) in Features.Brows)
            yield return ($"Brows/{name}", () => Paint(FromHere(dabs, Features.BrowAfar), "Head"));
        foreach (var (name, dabs) in Features.Mouths)
            yield return ($"Mouths/{name}", () => Paint(FromHere(dabs, Features.MouthAfar), "Head"));
        foreach (var (name, nose) in Noses())
            yield return ($"Noses/{name}", () => Nose(nose));
        foreach (var (name, beard) in Beards())
            yield return ($"Beards/{name}", () => Beard(beard, 420));
        // The ear reaches down to -.012 - .026 = -.038, so a height of -.036 lies at its lobe. The
        // hoop hangs from there as well: its middle at -.052 plus its radius of .0155 gives
        // -.0365.
        yield return ("Earrings/Studs", () => Jewel(Ball(new(.1085f, -.036f, .002f), new(.0058f)), null));
        yield return ("Earrings/Hoops", () => Jewel(Ring(new(.1085f, -.052f, .002f), .0155f, .0024f), null));
        yield return ("Earrings/Drops", () =>
            Jewel(Ball(new(.1085f, -.036f, .002f), new(.0042f)), Ball(new(.1085f, -.053f, .002f), new(.0062f, .0105f, .0062f))));
        yield return ("Earrings/Pearls", () =>
            Jewel(Ball(new(.1085f, -.036f, .002f), new(.0036f)), Ball(new(.1085f, -.0465f, .002f), new(.0082f)), 0xF7EFE0));
        yield return ("Earrings/Bars", () => Jewel(Cone(new(.1085f, -.036f, .002f), new(.1085f, -.068f, .002f), .0034f, .0026f), null));
    }

    MeshData Head(Forehead forehead, Jaw jaw)
    {
        var head = HeadShape.Of(figure, forehead, jaw);
        // A forehead with an edge has a narrow step where its bulge ends, which needs smaller
        // cells than a plain one.
        var cell = forehead.Line == null ? .010f : .006f;
        var sculptor = Start().Add(head.Join(neck, .014f), cell, 900, white, Skin, "Chest", "Neck", "Head");
        // Cheeks are laid on this very head and not on the usual one, because the width of the jaw
        // moves the skin there. Coarse heads go without them.
        foreach (var side in detail > OneStroke ? [1, -1] : Array.Empty<int>())
            sculptor.AddOval(head, At(side * .062f, -.040f), new Vector2(.015f, .010f) * size, Blush, "Head", .0022f,
                surface: Skin, segments: 14);
        return sculptor.ToMesh();
    }

    /// <summary>
    /// Both limits belong to the coarser side: a share of exactly .5 gives the single stroke, and
    /// exactly .1 gives none.
    /// </summary>
    Dab[] FromHere(Dab[] near, Dab afar) => detail > OneStroke ? near : detail > NoStroke ? [afar] : [];

    MeshData Paint(Dab[] dabs, string bone)
    {
        var sculptor = Start();
        // A dab must be larger the coarser the mesh is. At a share of 1 the limit is zero and all
        // dabs stay. At .25 the product of the half sizes must exceed .000042, so a highlight of
        // .0039 x .0050 goes and an iris of .0106 x .0136 stays. A lone dab is kept whatever its
        // size, or the piece would be empty.
        foreach (var dab in dabs.Where(dab => dabs.Length == 1 || dab.Width * dab.Height * detail > SmallestDab * (1 - detail)))
            foreach (var side in dab.IsAlone ? [1] : new[] { 1, -1 })
                sculptor.AddOval(usual, At(side * dab.X, dab.Y), new Vector2(dab.Width, dab.Height) * size, Color32.Rgb(dab.Color), bone,
                    dab.Lift,
                    side * dab.Turn, new Surface(dab.Slot == Slot.Skin ? SurfaceKind.Skin : SurfaceKind.Matte, dab.Slot), segments: 14);
        return sculptor.ToMeshOn(bone);
    }

    /// <summary>Makes the nose. Its edge is below the skin of the face and is lit like it, so that no seam is visible.</summary>
    MeshData Nose(Shape nose)
    {
        // This ellipsoid bounds the patch of face that is made with the nose. A new nose must fit
        // well inside, as the outer part is sunk and the rest cut off.
        var middle = center + new Vector3(0, -.019f, .106f) * size;
        var reach = new Vector3(.034f, .046f, .05f) * size;
        var grown = usual.Join(nose, .014f);
        var patch = new Shape(place =>
        {
            // Distance from the middle, with 1 at the edge of the patch. Up to .62 the skin stays
            // in place, then it sinks evenly: by .002 at .81 and by .004 at the edge.
            var away = ((place - middle) / reach).Length();
            return grown.At(place) + .004f * Math.Clamp((away - .62f) / .38f, 0, 1);
        }, Bounds.Around(middle, reach * 2)).Keep(place => (((place - middle) / reach).Length() - 1) * .03f, .001f);
        return Start().Add(patch, .0045f, 300, white, Skin, grown, "Head").ToMeshOn("Head");
    }

    MeshData Beard(Shape beard, int most) =>
        Start().Add(beard, .0045f, most, Color32.Rgb(0xC9C0BE), new Surface(SurfaceKind.Matte, Slot.Hair), "Head").ToMeshOn("Head");

    MeshData Jewel(Shape metal, Shape? stone, int color = 0x3F8F8C)
    {
        var sculptor = Start();
        // Only the earring of one side is described; the other is its mirror image, for the stone
        // as well.
        foreach (var part in new[] { metal, metal.Mirrored() })
            sculptor.Add(part, .0022f, 120, gold, new Surface(SurfaceKind.Metal), "Head");
        if (stone != null)
            foreach (var part in new[] { stone, stone.Mirrored() })
                sculptor.Add(part, .003f, 90, Color32.Rgb(color), new Surface(SurfaceKind.Paint), "Head");
        return sculptor.ToMeshOn("Head");
    }

    IEnumerable<(string, Shape)> Noses()
    {
        // These values equal the nose that HeadShape.Of adds when it is asked for one, so a change
        // here should be made there too.
        yield return ("Button", Ball(new(0, -.030f, .110f), new(.011f, .011f, .014f)));
        yield return ("Small", Ball(new(0, -.034f, .106f), new(.0085f, .0070f, .0095f)));
        yield return ("Long", Cone(new(0, -.002f, .098f), new(0, -.036f, .113f), .0058f, .0108f));
        yield return ("Broad", Ball(new(0, -.034f, .106f), new(.0190f, .0110f, .0150f))
            .Join(Cone(new(0, -.004f, .098f), new(0, -.030f, .110f), .006f, .009f), .012f));
        yield return ("Pointed", Cone(new(0, -.008f, .098f), new(0, -.031f, .117f), .0050f, .0070f));
        yield return ("Strong", Cone(new(0, .004f, .099f), new(0, -.012f, .109f), .0066f, .0080f)
            .Join(Cone(new(0, -.012f, .109f), new(0, -.037f, .111f), .0080f, .0112f), .008f));
    }

    IEnumerable<(string, Shape)> Beards()
    {
        var moustache = Moustache();
        // Shared by the full beard, the long one and the whiskers, so a change of its outline
        // shows in all three.
        var full = Around(.012f);
        yield return ("Moustache", moustache);
        yield return ("Goatee", Tuft().Join(moustache, .004f));
        yield return ("Full", full);
        yield return ("Long", full.Join(Ball(new(0, -.150f, .050f), new(.052f, .052f, .036f)), .03f));
        // Keeps what lies more than 46 degrees from the front, where the value turns negative. The
        // factor .0016 turns degrees into a length, as one degree is about that long at .09 from
        // the axis.
        yield return ("Whiskers", full.Keep(place => (46 - AngleOf(place)) * .0016f * size, .006f));
    }

    /// <summary>Returns a moustache that hangs down on both sides of the nose and reaches beyond the corners of the mouth.</summary>
    Shape Moustache() => usual.Grow(.0075f * size).Keep(place =>
    {
        // The moustache is a strip cut from the grown head. Its share aside runs from 0 in the
        // middle to 1 at the tip. The middle line goes from -.0520 down to about -.0573 halfway
        // and back up to -.0495, while half the height goes from .0046 to .0078 and then .0018.
        var at = (place - center) / size;
        var aside = MathF.Abs(at.X) / .043f;
        var wave = MathF.PI * MathF.Min(aside, 1);
        var middle = -.0520f - .0065f * MathF.Sin(wave * .9f) + .0045f * aside * aside;
        var half = .0046f + .0040f * MathF.Sin(wave * .8f) - .0052f * aside * aside * aside;
        // The larger of two distances keeps only what is inside both limits, height and width.
        // Places behind the middle get a positive value, or the strip would appear on the back of
        // the head too.
        return at.Z < 0 ? .05f : MathF.Max(MathF.Abs(at.Y - middle) - half, (aside - 1) * .043f) * size;
    }, .004f);

    /// <summary>Returns a small beard on the chin.</summary>
    Shape Tuft() => usual.Grow(.011f * size).Keep(place =>
    {
        var at = (place - center) / size;
        // An ellipse on the chin as seen from the front; its length is 1 on the edge, and the
        // factor turns the excess into a distance.
        return at.Z < 0 ? .05f : (new Vector2(at.X / .022f, (at.Y + .106f) / .020f).Length() - 1) * .021f * size;
    });

    /// <summary>Returns a beard from ear to ear that leaves the mouth free.</summary>
    Shape Around(float thickness)
    {
        // Upper edge of the beard as height by angle from the front. It dips at 42 degrees and
        // climbs towards the ear.
        var line = new Curve([new(0, -.0490f), new(22, -.0490f), new(42, -.0600f), new(66, -.0440f), new(88, -.0060f), new(100, -.0100f)],
            isSmooth: true);
        return usual.Grow(thickness).Keep(place =>
        {
            var at = (place - center) / size;
            var angle = AngleOf(place);
            // Positive inside the ellipse of the mouth, which removes the beard there: .012 in its
            // middle, 0 on its edge. Behind the face, -1 switches this limit off.
            var mouth = (1 - new Vector2(at.X / .0235f, (at.Y + .0655f) / .0105f).Length()) * .012f;
            return MathF.Max(MathF.Max(at.Y - line.Evaluate(angle), (angle - 96) * .0016f), at.Z > 0 ? mouth : -1) * size;
        }, .006f);
    }

    /// <summary>Returns the angle in degrees between the nose and a place, to either side.</summary>
    float AngleOf(Vector3 place) => MathF.Abs(MathF.Atan2(place.X - center.X, place.Z - center.Z)) * Angles.ToDegrees;

    /// <summary>
    /// A new sculptor for each mesh keeps the pieces independent of each other and of the order in
    /// which they are made.
    /// </summary>
    Sculptor Start() => new(figure, body, detail);

    Shape Ball(Vector3 at, Vector3 radius) => Shape.Ball(center + at * size, radius * size);

    Shape Cone(Vector3 from, Vector3 to, float first, float last) =>
        Shape.Cone(center + from * size, center + to * size, first * size, last * size);

    Shape Ring(Vector3 at, float radius, float wire)
    {
        var middle = center + at * size;
        return new Shape(place =>
        {
            // The ring stands in the plane of Y and Z, so it is seen from the side of the head.
            // The inner length measures the way to its circle, the outer one the way to the middle
            // of the wire.
            var from = place - middle;
            return new Vector2(new Vector2(from.Y, from.Z).Length() - radius * size, from.X).Length() - wire * size;
        }, Bounds.Around(middle, new Vector3(wire * 4, radius * 3, radius * 3)));
    }

    Vector2 At(float x, float y) => new(center.X + x * size, center.Y + y * size);

    static Surface Skin => new(SurfaceKind.Skin, Slot.Skin);
}
