/*
 * Turns a figure into meshes for body parts, clothes, hair and accessories, looked up by name in
 * Pieces. The constructor models the body once as distance shapes, negative inside, and the
 * methods grow, cut and join these shapes without changing them. Each method then opens a sculptor
 * with Start, adds its parts with their colours, surfaces and bones, and ends in a mesh. Sleeves,
 * legs and hands are modelled on the right, at positive X, and mirrored. Front is positive Z, and
 * lengths are in metres.
 */
namespace People.Wardrobe;

/// <summary>Makes the pieces of which people consist. The pieces are closed and overlap, so all of them can be combined.</summary>
sealed partial class Tailor
{
    /// <summary>All pieces by name: clothes, hair, heads and hands.</summary>
    internal static readonly Dictionary<string, Func<Tailor, MeshData>> Pieces =
        new([.. Hairdos(), .. HairUnderHats(), .. MoreTops(), .. MoreBottoms()])
    {
        ["Head"] = static tailor => tailor.Head(), ["Hands"] = static tailor => tailor.Hands(), ["Shoes"] = static tailor => tailor.Shoes(),
        ["Hoodie"] = static tailor => tailor.Hoodie(), ["Shirt"] = static tailor => tailor.Shirt(Cut.Plain),
        ["StripedShirt"] = static tailor => tailor.Shirt(Cut.Stripes), ["BadgeShirt"] = static tailor => tailor.Shirt(Cut.Badge),
        ["Jacket"] = static tailor => tailor.Jacket(isCoat: false), ["Coat"] = static tailor => tailor.Jacket(isCoat: true),
        ["Skirt"] = static tailor => tailor.Skirt(),
        ["Trousers"] = static tailor => tailor.Trousers(), ["Shorts"] = static tailor => tailor.Shorts(),
        ["Cap"] = static tailor => tailor.Cap(), ["Beanie"] = static tailor => tailor.Beanie(),
        ["Pistol"] = static tailor => tailor.Pistol(), ["Glasses"] = static tailor => tailor.Glasses(),
    };

    /// <summary>
    /// Goes with surfaces that name a colour slot. The shirt below a jacket names none and brings
    /// its own colour.
    /// </summary>
    static readonly Color32 white = new(255, 255, 255);
    static readonly Color32 dark = Color32.Rgb(0x2A2124);

    /// <summary>
    /// Bones that a part of the trunk may follow. Tops with sleeves append the arms, while collars
    /// list only the chest, or chest and neck.
    /// </summary>
    static readonly string[] trunk = ["Hips", "Spine", "Chest"];
    static readonly string[] arms = ["RightClavicle", "RightUpperArm", "RightForearm", "LeftClavicle", "LeftUpperArm", "LeftForearm"];

    readonly Figure figure;
    readonly float detail;
    /// <summary>
    /// Shapes of the bare body. The sleeve and the leg exist for the right side only, so a method
    /// that needs both must add the mirrored one.
    /// </summary>
    readonly Shape head, neck, torso, sleeve, leg, body;

    /// <summary>
    /// The figure must be set first, because the helpers below read it. It needs three radii each
    /// for arm and leg, and torso sections from bottom to top: other methods take the first as the
    /// lower end of the trunk and the second as its wide part.
    /// </summary>
    internal Tailor(Figure figure, float detail)
    {
        this.figure = figure;
        this.detail = detail;
        head = Faces.HeadShape.Of(figure, hasNose: true);
        neck = Neck(figure);
        // The slopes are blended into the torso here, so each top that grows it follows the same
        // shoulders.
        torso = Shape.Loft(figure.Torso).Join(Shoulder(), .05f).Join(Shoulder().Mirrored(), .05f);
        sleeve = Sleeve(figure.Arm[2]);
        leg = Leg(figure.Leg[2]);
        // Joins all shapes into one body, which Start hands to each sculptor. It has to come last,
        // as it uses the shapes above.
        body = head.Join(neck).Join(torso).Join(sleeve).Join(sleeve.Mirrored()).Join(leg).Join(leg.Mirrored());
    }

    /// <summary>
    /// Starts .05 below the neck joint and ends .04 above the head joint, so both ends are buried
    /// in the torso and the head.
    /// </summary>
    internal static Shape Neck(Figure figure) => Shape.Cone(figure["Neck"].Joint - new Vector3(0, .05f, 0),
        figure["Head"].Joint + new Vector3(0, .04f, .006f), figure.IsWoman ? .046f : .056f, figure.IsWoman ? .042f : .052f);

    internal MeshData Head()
    {
        var skin = new Surface(SurfaceKind.Skin, Slot.Skin);
        var sculptor = Start()
            .Add(head.Join(neck, .03f), .010f, 760, white, skin, "Chest", "Neck", "Head");
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        // Half the width and height of an eye, in shares of the head's size. Women get the larger
        // eyes.
        var eye = figure.IsWoman ? new Vector2(.0135f, .0185f) : new Vector2(.012f, .016f);
        foreach (var side in new[] { 1, -1 })
        {
            // The white glint is moved by .004 to the same side in both eyes, without the factor
            // side, as if one light shone on them. Mirroring it would make the eyes squint.
            sculptor
                .AddOval(head, At(side * .041f, -.008f), eye * size, dark, "Eyes")
                .AddOval(head, At(side * .041f + .004f, -.001f), eye * .3f, white, "Eyes", .0055f)
                .AddOval(head, At(side * .043f, .026f), new Vector2(.017f, .0036f) * size, Color32.Rgb(0x54382C), "Head", .003f, side * 2)
                .AddOval(head, At(side * .062f, -.040f), new Vector2(.015f, .010f) * size, Faces.FaceMaker.Blush, "Head",
                    .0018f, surface: skin);
        }
        // A smile of three strokes; the outer ones are turned up.
        foreach (var side in new[] { -1, 0, 1 })
            sculptor.AddOval(head, At(side * .0125f, -.0635f + side * side * .0028f), new Vector2(.0085f, .0032f) * size,
                Color32.Rgb(0x9C4B3F), "Head", .003f, side * 26);
        return sculptor.ToMesh();

        // Turns a place on the face, given in shares of the head's size from its middle, into X
        // and Y of the figure. Depth isn't needed, as AddOval receives the head shape as well.
        Vector2 At(float x, float y) => new(center.X + x * size, center.Y + y * size);
    }

    /// <summary>Makes the head of a mannequin.</summary>
    internal MeshData BareHead() => Start()
        .Add(head.Join(neck, .03f), .010f, 500, white, new Surface(SurfaceKind.Matte, Slot.Skin), "Chest", "Neck", "Head").ToMesh();

    /// <summary>Makes a cap. It is slightly larger than the head, as it is worn above the hair.</summary>
    internal MeshData Cap()
    {
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        // Flatten trims hair with the same line and thickness. Both must stay shared, or hair
        // would come through the cap.
        var crown = AroundSkull(hatLine, HatThickness);
        // A ball cut down to a thin sheet in front of the face. The sheet is .012 thick and bends
        // down beyond .10 before the middle: for a head of size 1 it lies at .066 there and at
        // .051 at .15.
        var visor = Shape.Ball(center + new Vector3(0, .054f, .135f) * size, new Vector3(.092f, .060f, .085f) * size)
            .Keep(place => MathF.Abs(place.Y - center.Y - (.066f - MathF.Max(place.Z - center.Z - .10f, 0) * .30f) * size) - .006f, .004f)
            .Keep(place => .085f * size - (place.Z - center.Z));
        // Sits on top of the crown: the skull ends at .012 + .118 = .130, and with the cap's
        // thickness of .034 the crown ends at .164, just below the button's middle.
        var button = Shape.Ball(center + new Vector3(0, .166f, -.008f) * size, new Vector3(.012f, .008f, .012f));
        return Start()
            .Add(crown, .010f, 420, white, new Surface(SurfaceKind.Matte, Slot.Top), "Head")
            .Add(visor, .007f, 200, white, new Surface(SurfaceKind.Matte, Slot.Trim), "Head")
            .Add(button, .006f, 40, white, new Surface(SurfaceKind.Matte, Slot.Trim), "Head")
            .ToMeshOn("Head");
    }

    internal MeshData Beanie()
    {
        // The extra ball gives the knit some slack at the top and back of the head.
        var knit = AroundSkull(beanieLine, .033f, .020f)
            .Join(Shape.Ball(figure.HeadCenter + new Vector3(0, .105f, -.030f) * figure.HeadSize, new Vector3(.098f, .082f, .100f)), .04f);
        // The brim is thicker than the knit, .040 against .033, so it lies outside. Its upper edge
        // rises to the front: .114 at .10 before the middle of the head, .058 at .10 behind it.
        // Flatten relies on BrimThickness too.
        var brim = AroundSkull(beanieLine, BrimThickness, .034f)
            .Keep(place => place.Y - figure.HeadCenter.Y - (.086f + (place.Z - figure.HeadCenter.Z) * .28f) * figure.HeadSize, .012f);
        return Start()
            .Add(knit, .011f, 460, white, new Surface(SurfaceKind.Matte, Slot.Top), "Head")
            .Add(brim, .009f, 420, white, new Surface(SurfaceKind.Matte, Slot.Trim), "Head")
            .ToMeshOn("Head");
    }

    /// <summary>Makes a pistol in the fist. Its barrel follows the fingers of the hand at rest, with the thumb in front.</summary>
    internal MeshData Pistol()
    {
        var hand = figure["RightHand"];
        // Dropping Z makes ahead perpendicular to up, so the three directions form a right-angled
        // frame for the slabs. A hand that points exactly along Z would leave no direction to
        // normalize.
        var (ahead, up) = (Vector3.Normalize((hand.End - hand.Joint) with { Z = 0 }), Vector3.UnitZ);
        var fist = Vector3.Lerp(hand.Joint, hand.End, .7f);
        // This local dark hides the static field of the same name within the method.
        var (aside, dark) = (Vector3.Cross(ahead, up), Color32.Rgb(0x59616D));
        return Start()
            .Add(Shape.Slab(fist + ahead * .055f + up * .062f, aside, up, ahead, new(.014f, .015f, .095f), .003f), .005f, 90,
                Color32.Rgb(0x87909D), default, "RightHand")
            .Add(Shape.Slab(fist + ahead * .05f + up * .042f, aside, up, ahead, new(.012f, .009f, .08f), .003f), .005f, 60, dark,
                default, "RightHand")
            .Add(Shape.Slab(fist - up * .005f, aside, up, ahead, new(.014f, .055f, .022f), .004f), .006f, 60, dark, default, "RightHand")
            .ToMesh();
    }

    /// <summary>Makes glasses: two rings, a bridge, and the sides.</summary>
    internal MeshData Glasses()
    {
        const float wire = .0032f;
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        var sculptor = Start();
        var surface = new Surface(SurfaceKind.Paint, Slot.Top);
        foreach (var side in new[] { 1, -1 })
        {
            // The ring is centred near the eye that Head paints at .041, a little further out and
            // before the face.
            var eye = center + new Vector3(side * .043f, -.006f, .113f) * size;
            // A wire bent to a circle: the first term is the distance from the circle, the second
            // the distance from its curved plane. The plane starts at the nose side and falls back
            // by .18 per metre, so at .06 further out it lies .0108 behind.
            var ring = new Shape(place =>
            {
                var from = place - eye;
                // The ring follows the curve of the face.
                return new Vector2(new Vector2(from.X, from.Y * .95f).Length() - .030f * size, from.Z
                    + MathF.Abs(from.X + side * .03f) * .18f).Length() - wire;
            }, Bounds.Around(eye, new Vector3(.09f, .09f, .04f)));
            // The hinge is at .043 + .030 = .073, the outer edge of the ring. From there the side
            // runs to .112, just outside the skull's half width of .104.
            var hinge = eye + new Vector3(side * .030f, .006f, -.010f) * size;
            sculptor
                .Add(ring, .004f, 220, white, surface, "Head")
                .Add(Shape.Cone(hinge, center + new Vector3(side * .112f, .008f, -.004f) * size, wire, wire), .004f, 60, white, surface,
                    "Head");
        }
        // The bridge reaches .014 to each side, and the rings begin at .043 - .030 = .013, so they
        // overlap slightly.
        return sculptor
            .Add(Shape.Cone(center + new Vector3(-.014f, .002f, .116f) * size, center + new Vector3(.014f, .002f, .116f) * size, wire,
                wire), .004f, 40, white, surface, "Head")
            .ToMeshOn("Head");
    }

    /// <summary>
    /// A plain ellipsoid without nose or jaw. Hair, hats and Flatten measure from it, so their
    /// layers stay parallel to each other.
    /// </summary>
    Shape Skull() => Shape.Ball(figure.HeadCenter + new Vector3(0, .012f, -.008f) * figure.HeadSize,
        new Vector3(.104f, .118f, .114f) * figure.HeadSize);

    /// <summary>
    /// Returns a solid cap around the skull, down to a line whose height depends on the angle from
    /// the front. Taking the absolute angle makes both sides equal, so a line only has to cover 0
    /// to 180 degrees.
    /// </summary>
    Shape AroundSkull((float Angle, float Height)[] line, float thickness, float atEdge = .005f)
    {
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        var heights = HeightsOf(line);
        var skull = Skull();
        return new Shape(place =>
        {
            var from = (place - center) / size;
            var above = from.Y - heights.Evaluate(MathF.Abs(MathF.Atan2(from.X, from.Z)) * Angles.ToDegrees);
            // Below the skull the hair hangs straight down.
            var inSkull = place with { Y = MathF.Max(place.Y, center.Y - .01f * size) };
            // The layer starts with atEdge at the line and reaches full thickness .05 above it.
            // For the cap, .025 above the line gives .005 + .029 * .5 = .0195.
            var outside = skull.At(inSkull) - (atEdge + (thickness - atEdge) * Math.Clamp(above / .05f, 0, 1));
            // The edge is rounded, because the net of quads can't follow a sharp one.
            const float edge = .005f;
            // Is 1 where the outer surface and the cut are equally far and falls to 0 once they
            // differ by .005. Its square then takes at most .00125 off the corner.
            var near = MathF.Max(edge - MathF.Abs(outside + above * size), 0) / edge;
            return MathF.Max(outside, -above * size) + near * near * edge / 4;
        }, skull.Grow(thickness + .12f).Bounds);
    }

    /// <summary>Makes a hooded jumper with cuffs and a hem. Its hood lies on the shoulders.</summary>
    internal MeshData Hoodie()
    {
        const float loose = .020f;
        var low = figure.Torso[0].Y + .055f;
        // The neck is trimmed before the sleeves are joined, so the cut at the neck applies to the
        // torso only.
        var cloth = torso.Grow(loose).Keep(place => low - place.Y, .02f).Keep(place => place.Y - figure["Neck"].Joint.Y - .012f)
            .Join(sleeve.Grow(loose * .75f), .045f).Join(sleeve.Grow(loose * .75f).Mirrored(), .045f);
        var collar = figure["Neck"].Joint + new Vector3(0, .004f, -.006f);
        // A ring around the neck that is lower in front. Its tube has a radius of .023 there and
        // grows to about .035 at the back, where the hood lies.
        var hood = new Shape(place =>
        {
            var from = place - collar;
            var ring = new Vector2(new Vector2(from.X, from.Z).Length() - .078f, from.Y - from.Z * -.25f).Length();
            return ring - (.023f + MathF.Max(-from.Z, 0) * .16f);
        }, Bounds.Around(collar, new Vector3(.28f, .14f, .28f)));
        var trim = new Surface(SurfaceKind.Matte, Slot.Trim);
        // The wrists are cut before the hood is joined. The bands for hem and cuffs are larger
        // than the cloth, .024 against .020 and .021 against .015, and hide its cut edges.
        return Start()
            .Sew(place => new Vector2(1, HeightOnTop(place, low)))
            .Add(Sleeveless(cloth).Join(hood, .012f), .014f, 1250, white, Cloth(Slot.Top, Cut.Hoodie), [.. trunk, .. arms])
            .Add(torso.Grow(loose + .004f).Keep(place => MathF.Abs(place.Y - low - .012f) - .022f), .014f, 130, white, trim, trunk)
            .Add(Cuff(.021f), .008f, 120, white, trim, "RightForearm")
            .Add(Cuff(.021f).Mirrored(), .008f, 120, white, trim, "LeftForearm")
            .ToMesh();
    }

    /// <summary>
    /// ShortSleeved returns the open sculptor, so that Polo can add its own collar before the mesh
    /// is made.
    /// </summary>
    internal MeshData Shirt(Cut cut) => ShortSleeved(cut).ToMesh();

    /// <summary>Makes a shirt with short sleeves and bare arms.</summary>
    Sculptor ShortSleeved(Cut cut)
    {
        const float loose = .016f;
        var low = figure.Torso[0].Y + .065f;
        var elbow = figure["RightForearm"].Joint;
        var along = Vector3.Normalize(elbow - figure["RightUpperArm"].Joint);
        // The sleeve ends .085 before the elbow, and the bare arm starts .13 before it, which
        // hides .045 of skin inside the sleeve.
        var shortSleeve = sleeve.Grow(loose + .006f).Keep(place => Vector3.Dot(place - elbow, along) + .085f);
        var cloth = torso.Grow(loose).Keep(place => low - place.Y, .02f).Keep(place => place.Y - figure["Neck"].Joint.Y - .002f)
            .Join(shortSleeve, .04f).Join(shortSleeve.Mirrored(), .04f);
        var bare = sleeve.Keep(place => -Vector3.Dot(place - elbow, along) - .13f);
        var skin = new Surface(SurfaceKind.Skin, Slot.Skin);
        return Start()
            .Sew(place =>
            {
                var side = MathF.Abs(place.X);
                // Yields the distance to the sleeve's end: .105 before the elbow gives .020. On
                // the trunk and below the elbow it is 1, which is large enough for the hem to win
                // the minimum below. The absolute X lets the right arm's joints serve both sides.
                var toSleeve = side < figure["RightUpperArm"].Joint.X + .02f || place.Y < elbow.Y ? 1 : -.085f
                    - Vector3.Dot(place with { X = side } - elbow, along);
                return new Vector2(MathF.Min(place.Y - low, toSleeve), HeightOnTop(place, low));
            })
            .Add(cloth, .014f, 900, white, Cloth(Slot.Top, cut), [.. trunk, .. arms])
            .Add(Collar(figure.IsWoman ? .069f : .079f, .0090f, .004f, .005f, lean: .08f), .008f, 200, white, TopTrim, "Chest")
            .Add(bare, .011f, 140, white, skin, "RightUpperArm", "RightForearm")
            .Add(bare.Mirrored(), .011f, 140, white, skin, "LeftUpperArm", "LeftForearm");
    }

    /// <summary>Makes a jacket that is open at the neck, with a white shirt below it. A coat reaches to the thighs.</summary>
    internal MeshData Jacket(bool isCoat)
    {
        const float loose = .022f;
        var neck = figure["Neck"].Joint.Y;
        var low = isCoat ? figure["RightShin"].Joint.Y + .16f : figure.Torso[0].Y + .045f;
        var opening = neck - (isCoat ? .20f : .17f);
        // The coat's skirt gets extra room at the hips, because it hangs over other clothes.
        var trunkShape = isCoat ? torso.Join(Flare(low, .068f, .018f), .03f) : torso;
        var outer = trunkShape.Grow(loose).Keep(place => low - place.Y, .02f).Keep(place => place.Y - neck - .010f)
            .Join(sleeve.Grow(loose * .75f), .045f).Join(sleeve.Grow(loose * .75f).Mirrored(), .045f);
        // Cuts a V into the front only: the back always returns -1 and is kept. At .10 above the
        // opening's lower end, the cloth is missing up to .042 on each side of the middle.
        var cloth = Sleeveless(outer).Keep(place => place.Z < 0 ? -1 : (place.Y - opening) * .42f - MathF.Abs(place.X), .004f);
        // A flat strip on the surface of the cloth, .010 to either side of it. FromLapel gives the
        // place across the strip as a share of its half width, so 1 is the edge in both
        // directions.
        var lapel = new Shape(place => (new Vector2(FromLapel(place), (torso.At(place) - loose) / .010f).Length() - 1) * .010f,
            outer.Bounds);
        var nape = figure["Neck"].Joint + new Vector3(0, .008f, -.004f);
        // Halving the height makes the ring's tube twice as tall as it is thick. The cut at .030
        // before the nape removes the front, where the jacket is open.
        var collar = new Shape(place =>
        {
            var from = place - nape;
            var ring = new Vector2(new Vector2(from.X, from.Z).Length() - .074f, (from.Y + from.Z * .3f) * .5f);
            return ring.Length() - .013f;
        }, Bounds.Around(nape, new Vector3(.22f, .14f, .22f))).Keep(place => place.Z - .030f);
        // Only a patch behind the opening, in front and up to .085 from the middle. At .008 it
        // stays below the cloth, which is at .022.
        var shirt = torso.Grow(.008f).Keep(place => opening - .05f - place.Y).Keep(place => place.Y - neck + .004f)
            .Keep(place => MathF.Max(-place.Z, MathF.Abs(place.X) - .085f));
        var top = Cloth(Slot.Top, isCoat ? Cut.Coat : Cut.Jacket);
        var sculptor = Start()
            .Add(shirt, .012f, 160, Color32.Rgb(0xF7F2E8), new Surface(SurfaceKind.Matte), trunk)
            .Sew(place => new Vector2(place.Y - low, HeightOnTop(place, isCoat ? figure.Torso[0].Y - .02f : low)));
        // Drape changes the sculptor itself, so its result can be ignored. It must come before the
        // cloth is added below.
        if (isCoat)
            sculptor.Drape(figure["RightThigh"].Joint.Y + .02f, low);
        return sculptor
            .Add(cloth, .013f, 1400, white, top, [.. trunk, .. arms])
            .Add(lapel, .005f, 420, white, new Surface(SurfaceKind.Matte, Slot.Trim), trunk)
            .Add(lapel.Mirrored(), .005f, 420, white, new Surface(SurfaceKind.Matte, Slot.Trim), trunk)
            .Add(collar, .007f, 260, white, new Surface(SurfaceKind.Matte, Slot.Trim), "Chest")
            .ToMesh();

        // Returns the distance from the middle line of the lapel, as a share of half the lapel's width: 1 is the lapel's edge.
        float FromLapel(Vector3 place)
        {
            // The middle line rises from the opening's lower end to .072 beside the neck, close to
            // the jacket's V, which is .073 wide there. X keeps its sign, so this describes one
            // lapel and the other is mirrored.
            var from = new Vector2(.004f, opening);
            var to = new Vector2(.072f, neck + .004f);
            var at = new Vector2(place.X, place.Y) - from;
            var way = to - from;
            var share = Math.Clamp(Vector2.Dot(at, way) / way.LengthSquared(), 0, 1);
            // The half width grows from .013 at the bottom to .023 at the top. Behind the body, 9
            // half widths keep the strip from appearing on the back.
            return place.Z < 0 ? 9 : (at - way * share).Length() / (.013f + .010f * share);
        }
    }

    /// <summary>Makes a skirt that reaches to the knee, with bare legs.</summary>
    internal MeshData Skirt()
    {
        var waist = figure["Hips"].Joint.Y + .055f;
        var hem = figure["RightShin"].Joint.Y + .055f;
        // Torso sections up to .1 above the waist go into the loft, and the cut at the waist then
        // trims it to a flat edge.
        var cloth = Shape.Loft([.. figure.Torso.Where(section => section.Y < waist + .1f)]).Grow(.004f).Join(Flare(hem, .055f), .03f)
            .Keep(place => place.Y - waist).Keep(place => hem - place.Y, .006f);
        var bare = leg.Keep(place => place.Y - hem - .07f).Grow(-.004f);
        var skin = new Surface(SurfaceKind.Skin, Slot.Skin);
        // Sew isn't called, because the skirt's surface carries no cut.
        return Start()
            .Add(bare, .012f, 180, white, skin, "RightThigh", "RightShin")
            .Add(bare.Mirrored(), .012f, 180, white, skin, "LeftThigh", "LeftShin")
            .Drape(figure["RightThigh"].Joint.Y + .03f, hem)
            .Add(cloth, .014f, 620, white, new Surface(SurfaceKind.Matte, Slot.Bottom), "Spine", "Hips")
            .ToMesh();
    }

    internal MeshData Trousers()
    {
        var ankle = figure["RightFoot"].Joint.Y;
        // Runs from .004 to .040 above the ankle, outside the legs, which end at .012 and are thus
        // hidden in the cuff.
        var cuff = leg.Grow(.017f).Keep(place => MathF.Abs(place.Y - ankle - .022f) - .018f);
        var surface = Cloth(Slot.Bottom, Cut.Trousers);
        return Start()
            .Sew(place => new Vector2(1, place.Y - figure["Hips"].Joint.Y - .05f))
            .Add(cuff, .012f, 80, new Color32(205, 205, 210), surface, "RightShin")
            .Add(cuff.Mirrored(), .012f, 80, new Color32(205, 205, 210), surface, "LeftShin")
            .Part(Crotch)
            .Add(WithSeat(leg.Grow(.010f)).Keep(place => ankle + .012f - place.Y), .014f, 820, white, surface, "Spine", "Hips",
                "RightThigh", "RightShin", "LeftThigh", "LeftShin")
            .ToMesh();
    }

    /// <summary>Makes shorts that end above the knee, with bare legs.</summary>
    internal MeshData Shorts()
    {
        var knee = figure["RightShin"].Joint.Y;
        // The legs run .055 up into the shorts, whose hem lies .045 above the knee.
        var bare = leg.Keep(place => place.Y - knee - .10f).Grow(-.004f);
        var skin = new Surface(SurfaceKind.Skin, Slot.Skin);
        return Start()
            .Sew(place => new Vector2(place.Y - knee - .045f, place.Y - figure["Hips"].Joint.Y - .05f))
            .Add(bare, .012f, 180, white, skin, "RightThigh", "RightShin")
            .Add(bare.Mirrored(), .012f, 180, white, skin, "LeftThigh", "LeftShin")
            .Part(Crotch)
            .Add(WithSeat(leg.Grow(.016f)).Keep(place => knee + .045f - place.Y, .02f), .014f, 640, white,
                Cloth(Slot.Bottom, Cut.Trousers), "Spine", "Hips", "RightThigh", "LeftThigh")
            .ToMesh();
    }

    internal MeshData Shoes()
    {
        var ankle = figure["RightFoot"].Joint;
        var toes = figure.ToeWay;
        // The sole and the cut below the upper use heights above zero, not above the ankle. The
        // upper is cut within the height of the sole, so no gap opens between them.
        var upper = Shape.Ball(ankle + new Vector3(0, -.030f, -.014f), new Vector3(.043f, .055f, .058f))
            .Join(Shape.Ball(ankle + new Vector3(.003f, -.052f, toes * .72f), new Vector3(.047f, .044f, .085f)), .05f)
            .Keep(static place => .014f - place.Y);
        var sole = Shape.Slab(ankle with { Y = .013f } + new Vector3(.003f, 0, toes * .42f), Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ,
            new Vector3(.046f, .013f, .121f), .012f)
            .Keep(place => new Vector2((place.X - ankle.X - .003f) / .049f,
                MathF.Max(MathF.Abs(place.Z - ankle.Z - toes * .42f) - .07f, 0) / .054f).Length() * .05f - .05f);
        // Above .05 the first coordinate is the offset from the shoe's middle line, with the
        // absolute X serving both feet. Lower places get 1. The second runs along the foot.
        var sculptor = Start()
            .Sew(place => new Vector2(place.Y > .05f ? MathF.Abs(place.X) - ankle.X - .003f : 1, place.Z - ankle.Z - toes * .36f));
        foreach (var (mirrored, side) in new[] { (false, "Right"), (true, "Left") })
            sculptor
                .Add(mirrored ? upper.Mirrored() : upper, .009f, 220, white, Cloth(Slot.Shoes, Cut.Shoe), $"{side}Foot", $"{side}Toes")
                .Add(mirrored ? sole.Mirrored() : sole, .008f, 110, white, new Surface(SurfaceKind.Matte, Slot.Soles), $"{side}Foot",
                    $"{side}Toes");
        return sculptor.ToMesh();
    }

    internal MeshData Hands()
    {
        // Also includes the end of the arm, which is why the forearm is among the bones.
        var hand = MakeHand();
        var skin = new Surface(SurfaceKind.Skin, Slot.Skin);
        return Start()
            .Add(hand, .0045f, 560, white, skin, "RightForearm", "RightHand", "RightFingers")
            .Add(hand.Mirrored(), .0045f, 560, white, skin, "LeftForearm", "LeftHand", "LeftFingers")
            .ToMesh();
    }

    /// <summary>
    /// Each piece needs a fresh sculptor, since Add and Sew leave their state in it.
    /// </summary>
    Sculptor Start() => new(figure, body, detail);

    /// <summary>
    /// The cut travels to the shader in a single byte, so values of Cut must stay below 256.
    /// </summary>
    static Surface Cloth(byte slot, Cut cut) => new(SurfaceKind.Matte, slot, Extra: (byte)cut);

    /// <summary>
    /// Returns the height on a top, from the lower edge to the neck. It is scaled to half a metre on every body, so that the shader draws
    /// pockets in the right place.
    /// </summary>
    float HeightOnTop(Vector3 place, float low) => (place.Y - low) / (figure["Neck"].Joint.Y - low) * .5f;

    /// <summary>
    /// Returns the shape of a skirt from the hips to the hem, which is <paramref name="wider"/> metres wider. Clothes that are worn over
    /// others get <paramref name="room"/> at the hips.
    /// </summary>
    Shape Flare(float hem, float wider, float room = 0)
    {
        var low = figure.Torso[0];
        var wide = figure.Torso[1];
        // The sections go from bottom to top, so the hem must lie below the torso. The lowest is
        // .02 below the hem, which lets the callers cut a clean edge. For wider = .055, the width
        // grows by .075 there, by .034 halfway and by .026 at the torso's end.
        return Shape.Loft([(hem - .02f, wide.Width + wider + .02f, wide.Depth + wider),
            ((hem + low.Y) / 2, wide.Width + wider * .62f + room, wide.Depth + wider * .6f + room),
            (low.Y, wide.Width + .026f + room, wide.Depth + .018f + room), (wide.Y, wide.Width + room, wide.Depth + room)], .01f);
    }

    /// <summary>Returns the slope from the neck to the arm. Without it shoulders look like boxes.</summary>
    Shape Shoulder() => Shape.Cone(new Vector3(.03f, figure["Neck"].Joint.Y - .022f, -.004f),
        figure["RightUpperArm"].Joint - new Vector3(0, .010f, 0), .045f, figure.Arm[0] - .004f);

    Shape Sleeve(float wrist)
    {
        var shoulder = figure["RightUpperArm"].Joint;
        var elbow = figure["RightForearm"].Joint;
        var end = figure["RightHand"].Joint;
        // Both cones have the same radius at the elbow, so the arm has no step there.
        return Shape.Cone(shoulder, elbow, figure.Arm[0], figure.Arm[1]).Join(Shape.Cone(elbow, end, figure.Arm[1], wrist), .02f);
    }

    /// <summary>Height at which the legs of trousers begin.</summary>
    float Crotch => figure.Torso[0].Y - .027f;

    /// <summary>Returns trousers whose legs have this shape and never touch. They are thinner where a shirt hangs over them.</summary>
    Shape WithSeat(Shape oneLeg)
    {
        // The gap between the legs is 8 mm wide at the crotch and wider below it.
        var right = oneLeg.Keep(place => .004f + MathF.Max(Crotch - place.Y, 0) * .015f - place.X, .02f);
        // The blend is tiny on purpose: a larger one would fill the narrow gap and melt the legs
        // together.
        var legs = right.Join(right.Mirrored(), .001f);
        var top = figure["Hips"].Joint.Y + .05f;
        var hem = figure.Torso[0].Y + .045f;
        var all = Shape.Loft([.. figure.Torso.Where(section => section.Y < top + .1f)]).Grow(.006f).Join(legs, .05f);
        // Adding to the distance makes the trousers thinner, by up to .026 from .075 above the
        // torso's lower end. At the hem of a short-sleeved shirt, .065 above it, that is already
        // about .017.
        return new Shape(place => all.At(place) + .026f * Math.Clamp((place.Y - hem) / .03f, 0, 1), all.Bounds).Keep(place => place.Y
            - top);
    }

    Shape Leg(float ankle)
    {
        var hip = figure["RightThigh"].Joint;
        var knee = figure["RightShin"].Joint;
        var end = figure["RightFoot"].Joint;
        return Shape.Cone(hip, knee, figure.Leg[0], figure.Leg[1]).Join(Shape.Cone(knee, end, figure.Leg[1], ankle), .03f);
    }

    /// <summary>Cuts the cloth off where the hand begins.</summary>
    Shape Sleeveless(Shape cloth)
    {
        var elbow = figure["RightForearm"].Joint;
        var wrist = figure["RightHand"].Joint;
        var along = Vector3.Normalize(wrist - elbow);
        // The larger value demands that a place lies before both wrists, so one cut serves left
        // and right. The cloth ends .008 before the wrist.
        return cloth.Keep(place => MathF.Max(Vector3.Dot(place - wrist, along), Vector3.Dot(place with { X = -place.X } - wrist, along))
            + .008f);
    }

    Shape Cuff(float loose)
    {
        var elbow = figure["RightForearm"].Joint;
        var wrist = figure["RightHand"].Joint;
        var along = Vector3.Normalize(wrist - elbow);
        // The band reaches from .031 before the wrist to .007 behind it and covers the sleeve's
        // end. It must be looser than the sleeve below it, or it would vanish inside.
        return sleeve.Grow(loose).Keep(place => MathF.Abs(Vector3.Dot(place - wrist, along) + .012f) - .019f);
    }

    /// <summary>
    /// Returns a hand whose palm faces the body when the arm hangs down. It begins as the end of the arm, so that a bare arm has no seam.
    /// </summary>
    Shape MakeHand()
    {
        var wrist = figure["RightHand"].Joint;
        var knuckles = figure["RightFingers"].Joint;
        var along = Vector3.Normalize(knuckles - wrist);
        // The sizes below are made for a palm of .088 from wrist to knuckles, and this factor fits
        // them to the figure.
        var size = Vector3.Distance(wrist, knuckles) / .088f;
        // Perpendicular to the hand in the plane of X and Y. For an arm that hangs straight down,
        // it is (-1, 0, 0), from the right hand towards the body.
        var inwards = new Vector3(along.Y, -along.X, 0);
        var hand = sleeve.Keep(place => -Vector3.Dot(place - wrist, along) - .03f)
            .Join(Shape.Cone(wrist, wrist + along * .03f, figure.Arm[2] * .94f, .024f * size), .01f)
            .Join(Shape.Slab(wrist + along * .052f * size, along, Vector3.UnitZ, inwards, new Vector3(.040f, .039f, .016f) * size,
                .014f * size), .02f);
        for (var finger = 0; finger < 4; finger++)
        {
            // The roots are spread evenly around the middle of the palm: finger 0 is foremost at
            // .031, finger 3 hindmost at -.031.
            var root = wrist + along * .082f * size + Vector3.UnitZ * ((1.5f - finger) * .0205f * size);
            var length = (finger is 1 or 2 ? .074f : finger == 0 ? .066f : .056f) * size;
            // The second part turns inwards more than the first, .16 against .05, which curls the
            // fingers slightly at rest.
            var bend = root + (along * .55f + inwards * .05f) * length;
            hand = hand.Join(Shape.Cone(root, bend, .0100f * size, .0092f * size), .004f)
                .Join(Shape.Cone(bend, bend + (along * .42f + inwards * .16f) * length, .0092f * size, .0084f * size), .003f);
        }
        var thumb = wrist + (along * .030f + Vector3.UnitZ * .034f) * size;
        return hand.Join(Shape.Cone(thumb, thumb + (along * .040f + Vector3.UnitZ * .026f + inwards * .012f) * size, .0135f * size,
            .0105f * size), .014f);
    }
}
