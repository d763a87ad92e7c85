/*
 * Builds further tops, from a tank top to a raincoat and a dress. Each method grows the torso and
 * sleeve shapes of the tailor by the looseness of the cloth, trims them at hem, neck and wrist,
 * and adds collars, cuffs and bare skin as parts of their own. LongSleeved, Collar and Cuff supply
 * what the tops have in common. Skin and shirts that need no pattern are added before Sew, which
 * gives the cloth after it the coordinates for its cut.
 */
namespace People.Wardrobe;

sealed partial class Tailor
{
    /// <summary>
    /// The builders are static lambdas that receive the tailor, so this list can be made before any
    /// figure exists.
    /// </summary>
    static Dictionary<string, Func<Tailor, MeshData>> MoreTops() => new()
    {
        ["RollNeck"] = static tailor => tailor.RollNeck(), ["Polo"] = static tailor => tailor.Polo(),
        ["CheckedShirt"] = static tailor => tailor.CheckedShirt(), ["TankTop"] = static tailor => tailor.TankTop(),
        ["Gilet"] = static tailor => tailor.Gilet(), ["Raincoat"] = static tailor => tailor.Raincoat(),
        ["Dress"] = static tailor => tailor.Dress(),
    };

    Surface TopTrim => new(SurfaceKind.Matte, Slot.Trim);

    /// <summary>
    /// Uses the same surface and slot as Head and Hands, so bare arms and legs take the person's
    /// skin colour.
    /// </summary>
    Surface OwnSkin => new(SurfaceKind.Skin, Slot.Skin);

    /// <summary>Returns a collar around the neck. It leans forwards like the neck.</summary>
    Shape Collar(float radius, float thick, float high, float above = .008f, float lean = .28f)
    {
        // The collar is a round wall: thick is half its thickness, and high is half its height
        // before the rounded edges. The jumper's .014 and .020 thus make it .028 thick and .068
        // tall. Since up adds a share of Z, the ring sinks in front: with a lean of .28, it lies
        // .0168 lower at .06 before the nape.
        var nape = figure["Neck"].Joint + new Vector3(0, above, -.004f);
        return new Shape(place =>
        {
            var from = place - nape;
            var up = from.Y + from.Z * lean;
            return new Vector2(new Vector2(from.X, from.Z).Length() - radius, MathF.Max(MathF.Abs(up) - high, 0)).Length() - thick;
        }, Bounds.Around(nape, new Vector3(.26f, .2f, .26f)));
    }

    /// <summary>Returns a round edge along a hole in the cloth, which lies <paramref name="loose"/> metres above the skin.</summary>
    Shape Piping(Func<Vector3, float> fromHole, float loose) =>
        new(place => new Vector2(fromHole(place), torso.At(place) - loose + .003f).Length() - .0080f, torso.Grow(.03f).Bounds);

    /// <summary>Returns a top with long sleeves that end at the wrists.</summary>
    Shape LongSleeved(float loose, float low, float neck) => Sleeveless(torso.Grow(loose).Keep(place => low - place.Y, .02f)
        .Keep(place => place.Y - neck).Join(sleeve.Grow(loose * .75f), .045f).Join(sleeve.Grow(loose * .75f).Mirrored(), .045f));

    /// <summary>Makes a thick woollen jumper with a pattern across the chest.</summary>
    MeshData RollNeck()
    {
        const float loose = .021f;
        var low = figure.Torso[0].Y + .05f;
        // A separate band hides the lower edge, so the first coordinate is a constant 1 instead of
        // the height above the hem. The band covers from .012 below to .040 above low and stands
        // .005 outside the knit.
        return Start()
            .Sew(place => new Vector2(1, HeightOnTop(place, low)))
            .Add(LongSleeved(loose, low, figure["Neck"].Joint.Y + .012f), .014f, 1100,
                white, Cloth(Slot.Top, Cut.Knit), [.. trunk, .. arms])
            .Add(Collar(figure.IsWoman ? .054f : .064f, .014f, .020f, .020f), .010f, 200, white, Cloth(Slot.Top, Cut.None), "Chest", "Neck")
            .Add(torso.Grow(loose + .005f).Keep(place => MathF.Abs(place.Y - low - .014f) - .026f), .014f, 130, white, TopTrim, trunk)
            .Add(Cuff(.022f), .008f, 120, white, TopTrim, "RightForearm")
            .Add(Cuff(.022f).Mirrored(), .008f, 120, white, TopTrim, "LeftForearm")
            .ToMesh();
    }

    /// <summary>Makes a short-sleeved shirt with a soft collar, open at the throat.</summary>
    MeshData Polo() => ShortSleeved(Cut.Polo)
        .Add(Collar(figure.IsWoman ? .062f : .072f, .008f, .012f)
            .Keep(static place => .30f * MathF.Abs(place.X) - .020f + (place.Z > .03f ? .012f : -1)),
            .008f, 220, white, TopTrim, "Chest")
        .ToMesh();

    MeshData CheckedShirt()
    {
        const float loose = .017f;
        var low = figure.Torso[0].Y + .02f;
        // No band or cuffs cover the edges here, so the first coordinate carries the real height
        // above the hem.
        return Start()
            .Sew(place => new Vector2(place.Y - low, HeightOnTop(place, low)))
            .Add(LongSleeved(loose, low, figure["Neck"].Joint.Y + .004f), .014f, 1100,
                white, Cloth(Slot.Top, Cut.Checks), [.. trunk, .. arms])
            .Add(Collar(figure.IsWoman ? .060f : .070f, .009f, .014f), .009f, 200, white, Cloth(Slot.Top, Cut.None), "Chest")
            .ToMesh();
    }

    /// <summary>Makes a top without sleeves, with bare shoulders and arms.</summary>
    MeshData TankTop()
    {
        const float loose = .014f;
        var low = figure.Torso[0].Y + .06f;
        var shoulder = figure["RightUpperArm"].Joint;
        var neck = figure["Neck"].Joint;
        // Negative inside the armhole, which runs through the body from front to back because Z is
        // ignored. Scaling Y by .85 makes the hole taller than wide: a man's radius of .082
        // reaches about .096 up and down.
        float FromArm(Vector3 place) =>
            new Vector2(MathF.Abs(place.X) - shoulder.X - .012f, (place.Y - shoulder.Y + .012f) * .85f)
            .Length() - (figure.IsWoman ? .060f : .082f);
        // Negative inside the neckline. The smaller factor in front makes it deeper there: for a
        // man .078 / .72 is about .108, against .071 at the back.
        float FromNeck(Vector3 place) =>
            new Vector2(place.X, (place.Y - neck.Y - .012f) * (place.Z > 0 ? .72f : 1.1f)).Length() - (figure.IsWoman ? .064f : .078f);
        // Keep retains places where its function is negative, so the holes are negated to cut them
        // out of the cloth.
        var cloth = torso.Grow(loose).Keep(place => low - place.Y, .02f)
            .Keep(place => -FromArm(place), .004f).Keep(place => -FromNeck(place), .004f);
        // Only the upper part of the torso is needed, as the cloth hides the rest. It is shrunk by
        // .004 to stay below the cloth.
        var bare = torso.Grow(-.004f).Keep(place => shoulder.Y - .15f - place.Y).Keep(place => place.Y - neck.Y - .02f)
            .Join(sleeve, .045f).Join(sleeve.Mirrored(), .045f);
        return Start()
            .Add(bare, .012f, 620, white, OwnSkin, [.. trunk, .. arms])
            // Tells the shader which body wears the top, because the armholes of women and men differ.
            .Sew(place => new Vector2(figure.IsWoman ? 0 : 1, place.Y - shoulder.Y))
            .Add(cloth, .010f, 900, white, Cloth(Slot.Top, Cut.Singlet), trunk)
            .ToMesh();
    }

    /// <summary>Makes a padded waistcoat over a shirt with long sleeves.</summary>
    MeshData Gilet()
    {
        var low = figure.Torso[0].Y + .045f;
        var neck = figure["Neck"].Joint.Y;
        var shoulder = figure["RightUpperArm"].Joint;
        // Makes horizontal quilting: the padding is .021 thick at the seams, which repeat every
        // .078 from the hem, and .034 halfway between them. The bounds grow by .04 and so leave
        // room for the thickest part.
        var padded = new Shape(place => torso.At(place) - .021f - .013f * MathF.Abs(MathF.Sin((place.Y - low) / .078f * MathF.PI)),
            torso.Grow(.04f).Bounds)
            .Keep(place => low - place.Y, .02f).Keep(place => place.Y - neck - .006f, .015f)
            .Keep(place => .074f - new Vector2(MathF.Abs(place.X) - shoulder.X - .026f, (place.Y - shoulder.Y + .01f) * .8f)
                .Length(), .014f);
        // The shirt's trunk starts only .26 below the neck. At .012 it stays below the padding,
        // whose thinnest place is .021.
        var shirt = LongSleeved(.012f, neck - .26f, neck + .002f);
        return Start()
            .Add(shirt, .013f, 620, white, TopTrim, [.. trunk, .. arms])
            .Sew(place => new Vector2(place.Y - low, HeightOnTop(place, low)))
            .Add(padded, .0125f, 1150, white, Cloth(Slot.Top, Cut.Gilet), trunk)
            .Add(Collar(figure.IsWoman ? .066f : .076f, .015f, .016f, .012f), .010f, 190, white, Cloth(Slot.Top, Cut.None), "Chest")
            .ToMesh();
    }

    /// <summary>Makes a wide, long raincoat with a hood on the shoulders.</summary>
    MeshData Raincoat()
    {
        const float loose = .026f;
        var neck = figure["Neck"].Joint;
        var low = figure["RightShin"].Joint.Y + .20f;
        // The wrist cut is made on the sleeve alone, before it is joined. Its planes have no end
        // and could otherwise take a piece out of the long, wide skirt.
        var wide = Sleeveless(sleeve.Grow(loose * .9f));
        var cloth = torso.Join(Flare(low, .085f, .018f), .03f).Grow(loose).Keep(place => low - place.Y, .02f)
            .Keep(place => place.Y - neck.Y - .012f)
            .Join(wide, .045f).Join(wide.Mirrored(), .045f);
        var collar = neck + new Vector3(0, .006f, -.008f);
        // A ring whose tube thickens towards the back: its radius is .020 in front and about .041
        // at .08 behind the neck, which looks like a folded hood.
        var hood = new Shape(place =>
        {
            var from = place - collar;
            var ring = new Vector2(new Vector2(from.X, from.Z).Length() - .080f, from.Y + from.Z * .25f).Length();
            return ring - (.020f + MathF.Max(-from.Z, 0) * .26f);
        }, Bounds.Around(collar, new Vector3(.34f, .18f, .34f)));
        // The height on the top is measured from just below the torso and not from the hem.
        // Otherwise the long skirt would stretch the scale and move the pockets.
        return Start()
            .Sew(place => new Vector2(place.Y - low, HeightOnTop(place, figure.Torso[0].Y - .02f)))
            .Drape(figure["RightThigh"].Joint.Y + .02f, low)
            .Add(cloth.Join(hood, .012f), .014f, 1400, white, Cloth(Slot.Top, Cut.Raincoat), [.. trunk, .. arms])
            .Add(Cuff(.031f), .008f, 120, white, TopTrim, "RightForearm")
            .Add(Cuff(.031f).Mirrored(), .008f, 120, white, TopTrim, "LeftForearm")
            .ToMesh();
    }

    /// <summary>Makes a dress with short sleeves, a narrow waist and a wide skirt to the knee, with bare arms and legs.</summary>
    MeshData Dress()
    {
        const float loose = .010f;
        var waist = figure["Hips"].Joint.Y + .10f;
        var hem = figure["RightShin"].Joint.Y + .06f;
        var neck = figure["Neck"].Joint;
        var skirt = Flare(hem, .085f).Join(Shape.Loft([.. figure.Torso.Where(section => section.Y < waist + .12f)]), .05f);
        var elbow = figure["RightForearm"].Joint;
        var along = Vector3.Normalize(elbow - figure["RightUpperArm"].Joint);
        // The puff ends .140 before the elbow, measured along the arm. The bare arm made below
        // starts at .19 before it, so the two overlap by .05.
        var puff = sleeve.Grow(.020f).Keep(place => Vector3.Dot(place - elbow, along) + .140f);
        // Serves twice: negated, it cuts the neckline, and unchanged, it leads Piping along the
        // same edge. A change therefore moves both together.
        float FromNeck(Vector3 place) => new Vector2(place.X, (place.Y - neck.Y - .010f) * (place.Z > 0 ? .8f : 1.3f)).Length() - .070f;
        var cloth = torso.Join(skirt, .04f).Grow(loose).Keep(place => hem - place.Y, .006f).Keep(place => -FromNeck(place), .004f)
            .Join(puff, .03f).Join(puff.Mirrored(), .03f);
        var bareArm = sleeve.Keep(place => -Vector3.Dot(place - elbow, along) - .19f);
        // Fills the neckline with skin, as the neck made by Head doesn't cover the chest. The
        // torso isn't grown, so it stays .010 below the cloth.
        var throat = torso.Keep(place => neck.Y - .13f - place.Y).Keep(place => place.Y - neck.Y - .02f)
            .Keep(static place => MathF.Abs(place.X) - .10f);
        var bareLeg = leg.Keep(place => place.Y - hem - .07f).Grow(-.004f);
        return Start()
            .Add(bareArm, .011f, 140, white, OwnSkin, "RightUpperArm", "RightForearm")
            .Add(bareArm.Mirrored(), .011f, 140, white, OwnSkin, "LeftUpperArm", "LeftForearm")
            .Add(throat, .012f, 120, white, OwnSkin, "Chest")
            .Add(bareLeg, .012f, 180, white, OwnSkin, "RightThigh", "RightShin")
            .Add(bareLeg.Mirrored(), .012f, 180, white, OwnSkin, "LeftThigh", "LeftShin")
            .Sew(place => new Vector2(place.Y - hem, place.Y - waist))
            .Drape(figure["RightThigh"].Joint.Y + .03f, hem)
            .Add(cloth, .013f, 1300, white, Cloth(Slot.Top, Cut.Dress), [.. trunk, .. arms])
            .Add(Piping(FromNeck, loose), .0065f, 380, white, TopTrim, "Chest")
            .ToMesh();
    }
}
